#include "battle/fighters/Player.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/enemies/EnemyDieData.h"
#include "battle/fight/BattleRules.h"
#include "battle/items/SpecialAbilityZB.h"
#include "battle/pets/Pet.h"
#include "content/Loot.h"
#include "content/battle/Zone.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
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
}

Player* Player::S() { return currentPlayer; }

void Player::OnWake() {
    Hero::OnWake();
    IsPlayer = true;
    Identity = "Player";
    if (!currentPlayer) currentPlayer = this;
    Listen(On::KillEnemy, &Player::OnKillEnemy);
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
    auto stats = DamageUtils::GetHeroStats(*Entity);
    Dmg.Base = stats.Dmg;
    MaxHp = stats.MaxHp;
    RateCrit = stats.RateCrit;
    DmgCrit = stats.DmgCrit;
    SpeedMove.Base = stats.SpeedMove;
    RotateSpeed.Base = stats.RotateSpeed;
    DmgNegate = stats.DmgNegate;
    Luck = stats.Luck;
    Hp = MaxHp;
    if (!BattleRules::GetCurrent().HasLevelUps) return;
    Hp *= Save::Hero.PerHp;
    Level = std::min(Save::Hero.Level, int(Tuning().LevelUp.size()) - 1);
    Progress = int(std::nearbyint(Save::Hero.PerLevel * float(GetExpForNextLevel())));
}

float Player::GetDmgValue(const DamageData& damage) const {
    return Hero::GetDmgValue(damage) * (1 - Utils::GetArtifactBuff(ArtifactBuffType::ReduceTakeDamage));
}

void Player::Update() {
    Hero::Update();
    if (IsDead()) return;
    if (SteerDirection) Heading = SteerDirection;         // the hero also turns while it cannot move
    bool canMove = CanAct() && !Rooted && SpeedMove > 0;  // a web reduces the speed to 0
    Direction direction = canMove ? SteerDirection : Direction();
    Owner().Position += direction * (SpeedMove * Time::Delta());
    FaceTowards(direction.X());
    SetStatus(direction ? HumanStatus::Move : HumanStatus::Idle);
    On::RecognizePlayerInput.Post(bool(direction));
}

int Player::GetExpForNextLevel() const { return Tuning().LevelUp[size_t(Level)]; }

float Player::GetExpBonus() const {
    float membershipBonus = Save::VipMember.IsActive() ? Tuning().RatioVipExp : 0;
    return membershipBonus + GetStarBonus(StarType::Exp) + Utils::GetArtifactBuff(ArtifactBuffType::Exp);
}

void Player::GainExp(int exp) {
    if (SpecialAbilityZB::AreItemsEnabled()) return;
    float expGain = (1 + GetExpBonus() * ExpBonus) * float(exp) + fractionalExp;
    Progress += int(expGain);
    fractionalExp = expGain - std::floor(expGain);
    if (HasEnoughExpForLevelUp()) LevelUp();
}

void Player::ApplyPendingLevelUps() {
    while (HasEnoughExpForLevelUp()) LevelUp();
}

void Player::ForceLevelUp(int levels) {
    while (levels-- > 0) {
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
    if (txtLevelUp) Pool::Spawn(*txtLevelUp, *posEffText);
    if (!IsDead()) Heal(MaxHp * Utils::GetArtifactBuff(ArtifactBuffType::HealOnUpLevel));
    waitingLevelUps++;
}

void Player::SaveHeroToRun(int extraLevelUps) {
    auto& requiredExp = Tuning().LevelUp;
    int savedLevel = Level - waitingLevelUps;  // last level for which the player has chosen a card
    int lastLevel = std::min(Level + extraLevelUps, int(requiredExp.size()));
    int exp = Progress;
    for (int level = savedLevel; level < lastLevel; level++) exp += requiredExp[size_t(level)];
    Save::Hero.SetPerHp(Hp / MaxHp);
    Save::Hero.LearntHp = BonusMaxHp;
    Save::Hero.SetLevel(float(exp) / float(requiredExp[size_t(savedLevel)]), savedLevel);
    Save::Hero.Save();
}

void Player::OnKillEnemy(const EnemyDieData& death) {
    if (death.Agent != this || !BattleRules::GetCurrent().HasLevelUps) return;
    TryDropHealthPickup(death.Position);
    GainExp(death.Exp);
}

// Drops health at random after a kill. The less health the player has, the higher the chance. A cooldown and a maximum
// for each run limit the number of drops.
void Player::TryDropHealthPickup(Point position) {
    const ZoneEntity& zone = Base::Zone[Live::Zone.Zone];
    if (Live::Zone.DropHp >= zone.MaxDrop || healthDropCooldown.IsRunning()) return;
    size_t thresholdCount = 0;
    while (thresholdCount < zone.LimitDrop.size() && Hp / MaxHp <= zone.LimitDrop[thresholdCount]) thresholdCount++;
    if (thresholdCount == 0 || !MathExtension::RandomInRange(zone.RateDrop[thresholdCount - 1])) return;
    Live::Zone.DropHpSuccess();
    DropMotion motion{.Offset = DropMotion::NoOffset, .Lifetime = Tuning().ExitTimeHp};
    BattleRules::GetCurrent().DropLoot({LootType::Hp, Tuning().PerHpDropKillEnemy}, position, motion);
    Run(healthDropCooldown, WaitForHealthDropCooldown());
}

Routine Player::WaitForHealthDropCooldown() { co_await Seconds(Tuning().CooldownDropHpKillEnemy); }

void Player::Loot(const LootData& loot) {
    Hero::Loot(loot);
    if (gain) gain->Play();
    BattleRules::GetCurrent().OnLootCollected(*this, loot);
}

CurrencyData Player::AddLuckBonus(CurrencyData currency) const {
    if (currency.Type == CurrencyType::Coin)
        currency.Value += uint64_t(std::nearbyint(std::max(0.f, Luck) * float(currency.Value) / 100));
    return currency;
}

void Player::DieComplete() {
    Hero::DieComplete();
    On::DieHeroComplete.Post();
}
COMPONENT(Player, Hero)
