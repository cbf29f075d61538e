// The hero that the player steers. The stats and the gear come from the saved game.
#include "battle/fighters/Player.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/enemies/EnemyDieData.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Layers.h"
#include "battle/fighters/SteeringInput.h"
#include "battle/pets/Pet.h"
#include "content/Loot.h"
#include "engine/base/Time.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"
#include "save/player/Stats.h"
#include "save/player/Strength.h"

namespace {
Ref<Player> currentPlayer;

// Whether the hero walks around an obstacle: a tree, a rock or a landmark. Walls and fences stop him.
bool CanWalkAround(const Collider& obstacle) {
    return dynamic_cast<const Circle*>(&obstacle) || obstacle.Layer == LayerInt::Blur;
}

// Returns an obstacle that the hero touches, walks into and can walk around. Returns nullptr if there is none.
const Collider* FindObstacleAhead(Point position, Direction direction, float bodyRadius) {
    constexpr float maxGap = .02f;
    for (const Collider* obstacle :
         Physics::FindColliders(Shape::MakeCircle(position, bodyRadius + maxGap), Obstacles)) {
        const bool isAhead = Dot(direction, obstacle->Owner().WorldPosition() - position) > 0;
        if (isAhead && CanWalkAround(*obstacle)) return obstacle;
    }
    return nullptr;
}

// Returns the direction along the edge of an obstacle, on the side to which `direction` points, or else on the nearer
// side.
Direction GetDirectionAround(const Collider& obstacle, Point position, Direction direction) {
    const Shape shape = obstacle.GetWorldShape();
    const Rect middleLine = shape.GetBounds().Inset(shape.Radius);  // in a circle, the center
    const Vec fromCenter = position - middleLine.Center();
    const Vec fromEdge = position - middleLine.ClosestPoint(position);
    const Vec counterclockwise{-fromEdge.Y, fromEdge.X};
    constexpr float noticeable = .1f;  // about 6 degrees
    float side = Dot(direction, counterclockwise) / counterclockwise.Length();
    if (std::abs(side) < noticeable) side = Dot(direction, Vec{-fromCenter.Y, fromCenter.X});
    return Direction(side >= 0 ? counterclockwise : -counterclockwise);
}
}  // namespace

Player* Player::S() { return currentPlayer; }

void Player::OnWake() {
    Hero::OnWake();
    IsPlayer = true;
    Identity = "Player";
    if (!currentPlayer) currentPlayer = this;
    Listen(On::KillEnemy, &Player::OnKillEnemy);
}

void Player::OnStart() {
    Hero::OnStart();
    steeringInput = World::Find<SteeringInput>();
}

// Puts on the hero and the gear from the saved game. Hero::Set() calls GetData(). LearnStartAbilities() follows
// separately, because some battles offer the abilities later.
void Player::Set() {
    Entity = &Base::Hero[BattleRules::GetCurrent().GetPlayerSkin()];
    SetSkin(Entity->Id);
    if (auto* weapon = Save::Hero.FindEquippedItem(EquipmentType::MainWeapon)) SetOutKnife(weapon->Index);
    if (auto* weapon = Save::Hero.FindEquippedItem(EquipmentType::SecondaryWeapon)) SetInKnife(weapon->Index);
    Hero::Set();
    Pet::SpawnFor(*this, Save::Hero.Pet);
}

void Player::LearnStartAbilities(bool withWeaponAbility) {
    auto* weapon = withWeaponAbility ? Save::Hero.FindEquippedItem(EquipmentType::MainWeapon) : nullptr;
    GetComponent<ApplyAbility>()->ApplySkill(weapon ? weapon->Index : ApplyAbility::NoWeapon);
}

// Loads the stats. In a campaign run, also restores the health and the level from the saved run.
void Player::GetData() {
    Hero::GetData();
    StatStar.clear();
    for (auto& [type, star] : Utils::StarStat(Save::Hero.Skin)) StatStar[type] = star.Value;
    LoadStats();
    if (BattleRules::GetCurrent().HasLevelUps) RestoreRunState();
}

void Player::LoadStats() {
    DamageUtils::HeroStats stats = DamageUtils::GetHeroStats(*Entity);
    Dmg.Base = stats.Dmg;
    MaxHp = stats.MaxHp;
    Hp = MaxHp;
    RateCrit = stats.RateCrit;
    DmgCrit = stats.DmgCrit;
    SpeedMove.Base = stats.SpeedMove;
    RotateSpeed.Base = stats.RotateSpeed;
    DmgNegate = stats.DmgNegate;
    Luck = stats.Luck;
}

void Player::RestoreRunState() {
    Hp *= Save::Hero.PerHp;
    int maxLevel = int(Tuning().LevelUp.size()) - 1;
    Level = std::min(Save::Hero.Level, maxLevel);
    Progress = int(std::nearbyint(Save::Hero.PerLevel * float(GetExpForNextLevel())));
}

float Player::GetDmgValue(const DamageData& hitBeforeArmor) const {
    return Hero::GetDmgValue(hitBeforeArmor) * (1 - Utils::GetArtifactBuff(ArtifactBuffType::ReduceTakeDamage));
}

void Player::Update() {
    if (steeringInput) SteerDirection = steeringInput->GetSteerDirection();
    Hero::Update();
    if (IsDead()) return;
    if (SteerDirection) Heading = SteerDirection;               // the hero also turns while it cannot move
    const bool canMove = CanAct() && !Rooted && SpeedMove > 0;  // a web reduces the speed to 0
    const bool isWalking = canMove && SteerDirection;
    if (isWalking) WalkTowards(SteerDirection);
    else SetStatus(HumanStatus::Idle);
    On::RecognizePlayerInput.Post(isWalking);
}

// The hero walks around trees and landmarks, so that they are never in the player's way.
void Player::WalkTowards(Direction direction) {
    const Collider* obstacle = FindObstacleAhead(Position(), direction, GetBodyRadius());
    const Direction freeDirection = obstacle ? GetDirectionAround(*obstacle, Position(), direction) : direction;
    Owner().Position += freeDirection * (SpeedMove * Time::Delta());
    FaceTowards(direction.X());
    SetStatus(HumanStatus::Move);
}

void Player::OnKillEnemy(const EnemyDieData& death) {
    if (death.Agent != this || !BattleRules::GetCurrent().HasLevelUps) return;
    TryDropHealthPickup(death.Position);
    GainExp(death.Exp);
}

void Player::Loot(const LootData& loot) {
    Hero::Loot(loot);
    if (gain) gain->Play();
    BattleRules::GetCurrent().OnLootCollected(*this, loot);
}

CurrencyData Player::AddLuckBonus(CurrencyData currency) const {
    if (currency.Type != CurrencyType::Coin) return currency;
    float extraCoins = std::max(0.f, Luck) * float(currency.Value) / 100;
    currency.Value += uint64_t(std::nearbyint(extraCoins));
    return currency;
}

void Player::DieComplete() {
    Hero::DieComplete();
    On::DieHeroComplete.Post();
}
COMPONENT(Player, Hero);
