#include "battle/fighters/Player.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/enemies/EnemyDieData.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/SteeringInput.h"
#include "battle/items/SpecialAbilityZB.h"
#include "battle/pets/Pet.h"
#include "content/Loot.h"
#include "content/battle/Zone.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "save/Tuning.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"
#include "save/player/Stats.h"
#include "save/player/Strength.h"
#include "save/player/Vip.h"
#include "save/run/Zone.h"

namespace {
Ref<Player> currentPlayer;

// Returns the probability that a kill drops health. The less health the player has, the higher the probability. Returns
// nullopt if the player has enough health.
std::optional<double> FindHealthDropChance(const ZoneEntity& zone, float healthFraction) {
    auto isAboveThreshold = [&](double threshold) { return healthFraction > threshold; };
    auto firstUnreached = std::ranges::find_if(zone.LimitDrop, isAboveThreshold);
    size_t reachedThresholdCount = size_t(firstUnreached - zone.LimitDrop.begin());
    if (reachedThresholdCount == 0) return std::nullopt;
    return zone.RateDrop[reachedThresholdCount - 1];
}

void AnnounceWalking(bool isWalking) { On::RecognizePlayerInput.Post(isWalking); }

// Returns the experience that the player needs to get from `startLevel` to `endLevel`.
int GetRequiredExp(int startLevel, int endLevel) {
    int totalExp = 0;
    for (int level = startLevel; level < endLevel; level++) totalExp += Tuning().LevelUp[size_t(level)];
    return totalExp;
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
    GetComponent<ApplyAbility>()->ApplySkill(weapon ? weapon->Index : -1);
}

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
    AnnounceWalking(isWalking);
}

void Player::WalkTowards(Direction direction) {
    Owner().Position += direction * (SpeedMove * Time::Delta());
    FaceTowards(direction.X());
    SetStatus(HumanStatus::Move);
}

int Player::GetExpForNextLevel() const { return Tuning().LevelUp[size_t(Level)]; }

float Player::GetExpBonus() const {
    float membershipBonus = Save::VipMember.IsActive() ? Tuning().RatioVipExp : 0;
    return membershipBonus + GetStarBonus(StarType::Exp) + Utils::GetArtifactBuff(ArtifactBuffType::Exp);
}

void Player::GainExp(int exp) {
    if (SpecialAbilityZB::AreSpecialItemsEnabled()) return;
    float expFactor = 1 + GetExpBonus() * ExpBonus;
    float totalExp = expFactor * float(exp) + fractionalExp;
    Progress += int(totalExp);
    fractionalExp = totalExp - std::floor(totalExp);
    if (HasEnoughExpForLevelUp()) LevelUp();
}

void Player::ApplyPendingLevelUps() {
    while (HasEnoughExpForLevelUp()) LevelUp();
}

void Player::ForceLevelUp(int levelCount) {
    for (int i = 0; i < levelCount; i++) {
        Progress += GetExpForNextLevel();
        if (HasEnoughExpForLevelUp()) LevelUp();
    }
}

bool Player::HasEnoughExpForLevelUp() const {
    return Progress >= GetExpForNextLevel() && Level + 1 < int(Tuning().LevelUp.size());
}

void Player::LevelUp() {
    Progress -= GetExpForNextLevel();
    Level++;
    if (!IsDead()) Heal(MaxHp * Utils::GetArtifactBuff(ArtifactBuffType::HealOnUpLevel));
    waitingLevelUps++;
}

ScopedHold Player::ShowLevelUpEffect() { return Pool::KeepSpawned(Pool::Spawn(*txtLevelUp, *posEffText)); }

void Player::SaveHeroInCurrentRun(int unclaimedLevelUps) {
    const int levelWithChosenCards = Level - waitingLevelUps;
    const float levelUpsWithoutCards = GetLevelUpProgressSince(levelWithChosenCards, unclaimedLevelUps);
    Save::Hero.SetLevel(levelUpsWithoutCards, levelWithChosenCards);
    Save::Hero.SetPerHp(Hp / MaxHp);
    Save::Hero.LearntHp = BonusMaxHp;
    Save::Hero.Save();
}

float Player::GetLevelUpProgressSince(int startLevel, int unclaimedLevelUps) const {
    const int maxLevel = int(Tuning().LevelUp.size());
    const int endLevel = std::min(Level + unclaimedLevelUps, maxLevel);
    const int totalExp = Progress + GetRequiredExp(startLevel, endLevel);
    const int expForFirstLevel = GetRequiredExp(startLevel, startLevel + 1);
    return float(totalExp) / float(expForFirstLevel);
}

void Player::OnKillEnemy(const EnemyDieData& death) {
    if (death.Agent != this || !BattleRules::GetCurrent().HasLevelUps) return;
    TryDropHealthPickup(death.Position);
    GainExp(death.Exp);
}

// Drops health at random after a kill. A cooldown and a maximum for each run limit the number of drops.
void Player::TryDropHealthPickup(Point position) {
    const ZoneEntity& zone = Base::Zone[Live::Zone.Zone];
    const bool isLimitReached = Live::Zone.DropHp >= zone.MaxDrop;
    if (isLimitReached || healthDropCooldown.IsRunning()) return;
    const std::optional<double> dropChance = FindHealthDropChance(zone, Hp / MaxHp);
    const bool dropsHealth = dropChance && MathExtension::RollChance(*dropChance);
    if (dropsHealth) DropHealthPickup(position);
}

void Player::DropHealthPickup(Point position) {
    const float restoredHealthFraction = Tuning().PerHpDropKillEnemy;
    const float lifetime = Tuning().ExitTimeHp;
    Live::Zone.DropHpSuccess();  // counts the pickup
    BattleRules::GetCurrent().DropLoot({LootType::Hp, restoredHealthFraction}, position,
                                       {.Offset = DropMotion::NoOffset, .Lifetime = lifetime});
    Run(healthDropCooldown, WaitForHealthPickupCooldown());
}

Routine Player::WaitForHealthPickupCooldown() { co_await Seconds(Tuning().CooldownDropHpKillEnemy); }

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
