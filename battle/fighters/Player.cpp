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
Ref<Player> current;
}

Player* Player::S() { return current; }

void Player::OnWake() {
    Hero::OnWake();
    IsPlayer = true;
    Identity = "Player";
    if (!current) current = this;
    Listen(On::KillEnemy, &Player::OnKillEnemy);
}

void Player::Set() {
    Entity = &Base::Hero[BattleRules::S().PlayerSkin()];
    SetSkin(Entity->Id);
    if (auto* weapon = Save::Hero.FindWorn(EquipmentType::MainWeapon)) SetOutKnife(weapon->Index);
    if (auto* weapon = Save::Hero.FindWorn(EquipmentType::SecondaryWeapon)) SetInKnife(weapon->Index);
    Hero::Set();
    Pet::Join(*this, Save::Hero.Pet);
}

void Player::PickSkills(bool armed) {
    auto* weapon = armed ? Save::Hero.FindWorn(EquipmentType::MainWeapon) : nullptr;
    Get<ApplyAbility>()->ApplySkill(weapon ? weapon->Index : -1);
}

void Player::GetData() {
    Hero::GetData();
    StatStar.clear();
    for (auto& [type, star] : Utils::StarStat(Save::Hero.Skin)) StatStar[type] = star.Value;
    auto stats = DamageUtils::GetStats(*Entity);
    Dmg.Base = stats.Dmg;
    MaxHp = stats.MaxHp;
    RateCrit = stats.RateCrit;
    DmgCrit = stats.DmgCrit;
    SpeedMove.Base = stats.SpeedMove;
    RotateSpeed.Base = stats.RotateSpeed;
    DmgNegate = stats.DmgNegate;
    Luck = stats.Luck;
    Hp = MaxHp;
    if (!BattleRules::S().LevelsUp) return;
    Hp *= Save::Hero.PerHp;
    Level = std::min(Save::Hero.Level, int(Tuning().LevelUp.size()) - 1);
    Progress = int(std::nearbyint(Save::Hero.PerLevel * float(ExpNeeded())));
}

float Player::GetDmgValue(const DamageData& damage) const {
    return Hero::GetDmgValue(damage) * (1 - Utils::GetArtifactBuff(ArtifactBuffType::ReduceTakeDamage));
}

void Player::Update() {
    Hero::Update();
    if (IsDead()) return;
    if (Steered) Heading = Steered;                       // he aims though he may be caught
    bool canMove = CanAct() && !Rooted && SpeedMove > 0;  // in a web he stands, too
    Direction way = canMove ? Steered : Direction();
    Owner().Position += way * (SpeedMove * Time::Delta());
    LookTo(way.X());
    SetStatus(way ? HumanStatus::Move : HumanStatus::Idle);
    On::RecognizePlayerInput.Post(bool(way));
}

int Player::ExpNeeded() const { return Tuning().LevelUp[size_t(Level)]; }

float Player::ExtraExp() const {
    float membership = Save::VipMember.IsActive() ? Tuning().RatioVipExp : 0;
    return membership + StarBonus(StarType::Exp) + Utils::GetArtifactBuff(ArtifactBuffType::Exp);
}

void Player::GainExp(int exp) {
    if (SpecialAbilityZB::AreInUse()) return;
    float gain = (1 + ExtraExp() * ExpBonus) * float(exp) + partOfExp;
    Progress += int(gain);
    partOfExp = gain - std::floor(gain);
    if (IsLevelDue()) LevelUp();
}

void Player::TakeDueLevels() {
    while (IsLevelDue()) LevelUp();
}

void Player::ForceLevelUp(int levels) {
    while (levels-- > 0) {
        Progress += ExpNeeded();
        if (IsLevelDue()) LevelUp();
    }
}

bool Player::IsLevelDue() const { return Progress >= ExpNeeded() && Level + 1 < int(Tuning().LevelUp.size()); }

void Player::LevelUp() {
    Progress -= ExpNeeded();
    Level++;
    if (txtLevelUp) Pool::Spawn(*txtLevelUp, *posEffText);
    if (!IsDead()) Heal(MaxHp * Utils::GetArtifactBuff(ArtifactBuffType::HealOnUpLevel));
    waitingLevelUps++;
}

void Player::Keep(int levelUps) {
    auto& needs = Tuning().LevelUp;
    int chosen = Level - waitingLevelUps;  // the last level whose card he has got
    int reached = std::min(Level + levelUps, int(needs.size()));
    int exp = Progress;
    for (int level = chosen; level < reached; level++) exp += needs[size_t(level)];
    Save::Hero.SetPerHp(Hp / MaxHp);
    Save::Hero.LearntHp = LearntHp;
    Save::Hero.SetLevel(float(exp) / float(needs[size_t(chosen)]), chosen);
    Save::Hero.Save();
}

void Player::OnKillEnemy(const EnemyDieData& death) {
    if (death.Agent != this || !BattleRules::S().LevelsUp) return;
    MayDropHealth(death.Position);
    GainExp(death.Exp);
}

// The more he is hurt, the likelier a kill leaves health behind; only so many in a run, and never two at once.
void Player::MayDropHealth(Point where) {
    const ZoneEntity& zone = Base::Zone[Live::Zone.Zone];
    if (Live::Zone.DropHp >= zone.MaxDrop || healthRests.IsRunning()) return;
    size_t step = 0;
    while (step < zone.LimitDrop.size() && Hp / MaxHp <= zone.LimitDrop[step]) step++;
    if (step == 0 || !MathExtension::RandomInRange(zone.RateDrop[step - 1])) return;
    Live::Zone.DropHpSuccess();
    Hop hop{.By = Hop::OnTheSpot, .Lasts = Tuning().ExitTimeHp};
    BattleRules::S().Drop({LootType::Hp, Tuning().PerHpDropKillEnemy}, where, hop);
    Run(healthRests, HealthRests());
}

Routine Player::HealthRests() { co_await Seconds(Tuning().CooldownDropHpKillEnemy); }

void Player::Loot(const LootData& loot) {
    Hero::Loot(loot);
    if (gain) gain->Play();
    BattleRules::S().Looted(*this, loot);
}

CurrencyData Player::WithLuck(CurrencyData money) const {
    if (money.Type == CurrencyType::Coin)
        money.Value += uint64_t(std::nearbyint(std::max(0.f, Luck) * float(money.Value) / 100));
    return money;
}

void Player::DieComplete() {
    Hero::DieComplete();
    On::DieHeroComplete.Post();
}
COMPONENT(Player, Hero)
