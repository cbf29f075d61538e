// The hero that the player steers. PlayerStats.cpp loads its stats from the saved game.
#include "battle/fighters/Player.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/enemies/EnemyDieData.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/SteeringInput.h"
#include "battle/fighters/WalkAround.h"
#include "battle/pets/Pet.h"
#include "content/Loot.h"
#include "engine/base/Time.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"

namespace {
Ref<Player> currentPlayer;
}  // namespace

Player* GetPlayer() { return currentPlayer; }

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

// Puts on the hero and the gear from the saved game, and loads the stats. The abilities follow separately, because some
// battles offer them later.
void Player::StartNewLife() {
    Entity = &Base::Hero[BattleRules::GetCurrent().GetPlayerSkin()];
    SetSkin(Entity->Id);
    if (auto* weapon = Save::Hero.FindEquippedItem(EquipmentType::MainWeapon)) SetOutKnife(weapon->Index);
    if (auto* weapon = Save::Hero.FindEquippedItem(EquipmentType::SecondaryWeapon)) SetInKnife(weapon->Index);
    Hero::StartNewLife();
    Pet::SpawnFor(*this, Save::Hero.Pet);
}

void Player::LearnStartAbilities(bool withWeaponAbility) {
    auto* weapon = withWeaponAbility ? Save::Hero.FindEquippedItem(EquipmentType::MainWeapon) : nullptr;
    GetComponent<ApplyAbility>()->LearnStartAbilities(weapon ? weapon->Index : ApplyAbility::NoWeapon);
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

void Player::WalkTowards(Direction direction) {
    const Direction freeDirection = GetDirectionAroundObstacles(Position(), direction, GetBodyRadius());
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
