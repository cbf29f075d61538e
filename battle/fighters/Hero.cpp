#include "battle/fighters/Hero.h"

#include "battle/attacks/Knife.h"
#include "battle/attacks/Shield.h"
#include "battle/fight/BattleRules.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/ResourceManager.h"
#include "save/Tuning.h"

namespace {
std::vector<Ref<Hero>> heroes;
int heroCount = 0;
}  // namespace

std::vector<Hero*> Hero::GetAll() {
    std::erase_if(heroes, [](const Ref<Hero>& hero) { return !hero; });
    return {heroes.begin(), heroes.end()};
}

Hero* Hero::FindNearest(Point position, float radius, const Hero* excluded) {
    Hero* nearest = nullptr;
    for (Hero* hero : heroes) {
        if (!hero || hero == excluded || hero->IsDead()) continue;
        float distance = Distance(hero->Position(), position);
        if (distance > radius) continue;
        nearest = hero;
        radius = distance;
    }
    return nearest;
}

void Hero::OnWake() {
    std::erase_if(heroes, [](const Ref<Hero>& hero) { return !hero; });
    heroes.push_back(this);
    Identity = std::to_string(++heroCount);
}

void Hero::Set() {
    isDeathAnnounced = false;
    deathPause.Release();
    Human::Set();
    SetStatus(HumanStatus::Idle);
    SetHitCollidersEnabled(true);
    SetKnivesVisible(BattleRules::GetCurrent().KnivesAlwaysSpin);
    if (!nameHero) return;
    nameHero->Owner().SetActive(BattleRules::GetCurrent().ShowsNames);
    nameHero->SetText(Name);
    nameHero->Tint = Constant::NameColors[size_t(NameColor) % Constant::NameColors.size()];
}

void Hero::GetData() {
    MaxHp = Hp = float(Entity->Hp);
    Dmg.Base = Entity->Dmg;
    SpeedMove.Base = Entity->SpeedMove;
    RateCrit = Entity->RateCrit;
    DmgCrit = Entity->DmgCrit;
    DmgNegate = Luck = BonusMaxHp = 0;
    RotateSpeed.Base = Entity->RotateSpeed;
    NumberInKnife = Entity->NumberInKnife;
    NumberOutKnife = Entity->NumberOutKnife;
}

void Hero::SetSkin(int skin) {
    Skin = skin;
    if (sa) Pool::Release(sa->Owner());
    sa = nullptr;
    if (auto* prefab = ResourceManager::LoadAnimation("Hero/" + std::to_string(skin)))
        sa = Pool::Spawn<Puppet>(*prefab, *posSkin);
}

void Hero::AddMaxHp(float amount) {
    float healthFraction = Hp / MaxHp;
    amount = std::round(amount);  // keeps the bonus a whole number
    BonusMaxHp += amount;
    MaxHp += amount;
    SetHp(healthFraction * MaxHp);
}

float Hero::GetStarBonus(StarType type) const {
    auto star = StatStar.find(type);
    return star == StatStar.end() ? 0 : star->second;
}

Evolutions Hero::GetUnlockedEvolutions(int abilityIndex) const {
    Evolutions evolutions{};
    if (IsTitan) return evolutions;
    for (int index = 0; index < int(evolutions.size()); index++)
        evolutions[size_t(index)] = Picks.HasEvolution(abilityIndex, index);
    return evolutions;
}

DamageData Hero::Damage() {
    DamageData hit{.Agent = ObjectTag::Hero, .Value = Dmg, .Source = this};
    hit.IsCrit = MathExtension::RandomInRange(RateCrit / 100);
    if (hit.IsCrit) hit.Value *= DmgCrit / 100;
    return hit;
}

void Hero::Hit(DamageData damage) {
    bool cannotBeHurt = Immune || Time::IsPaused();  // prevents deaths while the game is paused or cards are shown
    if (damage.Source == this || cannotBeHurt || IsDead()) return;
    damage.Value = GetDmgValue(damage) * (1 - std::clamp(DmgNegate / 100, 0.f, .5f));
    if (damage.Value > 0) {
        On::BeforeHitHero.Post({*this, damage});  // listeners may reduce the damage
        if (shield) damage.Value = shield->Hit(damage.Value);
        float damageTaken = damage.GetRealValueDmg();
        Human::Hit(damage);
        On::HitHero.Post();
        if (damage.Agent == ObjectTag::Hero) sa->Flash(.05f);
        else if (damage.IsDirect && !immunity.IsRunning()) StartImmunity(Tuning().InvicibleTimeWhenHit);
        SubtractHp(damageTaken);
        On::AfterHitHero.Post({*this, damage});
        if (IsDead()) Die(damage.Source);
    }
    On::HeroTakeDmgEvent.Post(*this);
}

float Hero::GetDmgValue(const DamageData& damage) const {
    return BattleRules::GetCurrent().GetDamageTaken(*this, damage);
}

// Rounds up the damage by other heroes, which is often less than 1.
void Hero::ShowDamage(const DamageData& damage) {
    if (damage.RealDmg <= 0) return;  // absorbed by the shield
    DamageData displayedDamage = damage;
    displayedDamage.Value = damage.Agent == ObjectTag::Hero ? std::ceil(damage.RealDmg) : damage.RealDmg;
    ShowDamageNumber(displayedDamage, IsPlayer);
}

void Hero::Freeze(float duration, ObjectTag cause) {
    Human::Freeze(cause == ObjectTag::Hero ? duration * Tuning().RatioTimeFreeze : duration, cause);
}

void Hero::StartImmunity(float duration, bool withBlinking) {
    // The immunity also ends during a pause, so that the hero does not stay tinted.
    Run(immunity, StayImmune(duration, withBlinking), GetLifetimeTag());
}

Routine Hero::StayImmune(float duration, bool withBlinking) {
    // Not blue, because frozen fighters are blue.
    constexpr Color hurtTint{1, .6f, .56f, .2f}, invisibleTint{1, .9f, .4f, .2f};
    constexpr double blinkInterval = .15;
    Hold immunityHold = Immune.SetTemporarily();
    const double endTime = Time::Now() + duration;
    while (Time::Now() < endTime) {
        Hold tintHold = sa->ApplyTint(withBlinking ? hurtTint : invisibleTint);
        co_await Seconds(withBlinking ? blinkInterval : duration);
        tintHold.Release();
        if (withBlinking) co_await Seconds(blinkInterval);
    }
}

// Assigns a fixed decoy to each attacker, so that attackers do not alternate between several decoys.
const Object& Hero::GetHeroOrDecoyFor(const Component& attacker) {
    std::erase_if(decoys, [](const Ref<Object>& decoy) { return !decoy; });
    return decoys.empty() ? Owner() : *decoys[GetLife(attacker).Slot % decoys.size()];
}

std::string Hero::GetRoutineTag() const {
    return std::string(AllHeroesTag) + "/" + std::to_string(GetLife(*this).Slot);
}

void Hero::Update() {
    Human::Update();
    for (Knife* ring : {knifeIn, knifeOut})
        if (ring) ring->Speed = RotateSpeed;
}

COMPONENT(Hero, Human)
