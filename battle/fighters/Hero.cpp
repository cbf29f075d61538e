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
    Hero* nearestHero = nullptr;
    float nearestDistance = radius;
    for (Hero* hero : heroes) {
        bool isCandidate = hero && hero != excluded && !hero->IsDead();
        if (!isCandidate) continue;
        float distance = Distance(hero->Position(), position);
        if (distance <= nearestDistance) {
            nearestHero = hero;
            nearestDistance = distance;
        }
    }
    return nearestHero;
}

void Hero::OnWake() {
    std::erase_if(heroes, [](const Ref<Hero>& hero) { return !hero; });
    heroes.push_back(this);
    heroCount++;
    Identity = std::to_string(heroCount);
}

void Hero::Set() {
    hasDied = false;
    pauseWhileDead.Release();
    Human::Set();
    SetStatus(HumanStatus::Idle);
    SetHitCollidersEnabled(true);
    SetKnivesVisible(BattleRules::GetCurrent().KnivesAlwaysVisible);
    ShowName();
}

void Hero::ShowName() {
    if (!nameHero) return;
    nameHero->Owner().SetActive(BattleRules::GetCurrent().ShowsNames);
    nameHero->SetText(Name);
    nameHero->Tint = Constant::NameColors[size_t(NameColorIndex) % Constant::NameColors.size()];
}

void Hero::GetData() {
    const HeroEntity& baseStats = *Entity;
    MaxHp = float(baseStats.Hp);
    Hp = MaxHp;
    BonusMaxHp = 0;
    Dmg.Base = baseStats.Dmg;
    SpeedMove.Base = baseStats.SpeedMove;
    RateCrit = baseStats.RateCrit;
    DmgCrit = baseStats.DmgCrit;
    DmgNegate = 0;
    Luck = 0;
    ResetKnifeRings();
}

void Hero::ResetKnifeRings() {
    const HeroEntity& baseStats = *Entity;
    RotateSpeed.Base = baseStats.RotateSpeed;
    NumberInKnife = baseStats.NumberInKnife;
    NumberOutKnife = baseStats.NumberOutKnife;
}

void Hero::SetSkin(int skin) {
    Skin = skin;
    if (sa) Pool::Release(sa->Owner());
    sa = nullptr;
    if (auto* prefab = ResourceManager::LoadAnimation("Hero/" + std::to_string(skin)))
        sa = Pool::Spawn<Puppet>(*prefab, *posSkin);
    if (sa) sa->HasDarkRim = !IsPlayer;
}

void Hero::AddMaxHp(float amount) {
    float healthFraction = Hp / MaxHp;
    float wholeAmount = std::round(amount);
    BonusMaxHp += wholeAmount;
    MaxHp += wholeAmount;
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
        evolutions[size_t(index)] = LearntAbilities.HasEvolution(abilityIndex, index);
    return evolutions;
}

DamageData Hero::Damage() {
    DamageData hit{.Agent = ObjectTag::Hero, .Value = Dmg, .Source = this};
    hit.IsCrit = MathExtension::RollChance(RateCrit / 100);
    if (hit.IsCrit) hit.Value *= DmgCrit / 100;
    return hit;
}

void Hero::Hit(DamageData damage) {
    const bool isOwnAttack = damage.Source == this;
    const bool cannotBeHurt = Immune || Time::IsPaused();  // prevents deaths while the player chooses a card
    if (isOwnAttack || cannotBeHurt || IsDead()) return;
    const float damageBeforeArmor = GetDmgValue(damage);
    damage.Value = damageBeforeArmor * (1 - GetArmor());
    if (damage.Value > 0) TakeDamage(damage);
    On::HeroTakeDmgEvent.Post(*this);
}

float Hero::GetArmor() const {
    constexpr float maxArmor = .5f;
    return std::clamp(DmgNegate / 100, 0.f, maxArmor);
}

void Hero::TakeDamage(DamageData damage) {
    ReduceDamage(damage);
    const float lostHealth = damage.RollDamage();  // also decides whether the hit is critical
    ShowHit(damage);
    ReactToHit(damage);
    SubtractHp(lostHealth);
    On::AfterHitHero.Post({*this, damage});
    if (IsDead()) Die(damage.Source);
}

void Hero::ReduceDamage(DamageData& damage) {
    On::BeforeHitHero.Post({*this, damage});  // abilities listen to this event
    if (shield) damage.Value = shield->Hit(damage.Value);
}

void Hero::ShowHit(const DamageData& damage) {
    Human::Hit(damage);
    On::HitHero.Post();
}

void Hero::ReactToHit(const DamageData& damage) {
    const bool isHitByHero = damage.Agent == ObjectTag::Hero;
    constexpr float flashDuration = .05f;      // seconds
    constexpr Color weakFlash{1, 1, 1, .25f};  // rivals hit so often that a strong flash would hide the hero's colors
    if (isHitByHero) sa->Flash(flashDuration, weakFlash);
    else if (damage.IsDirect && !immunity.IsRunning()) StartImmunity(Tuning().InvicibleTimeWhenHit);
}

float Hero::GetDmgValue(const DamageData& hitBeforeArmor) const {
    return BattleRules::GetCurrent().GetDamageTaken(*this, hitBeforeArmor);
}

// Rounds up the damage by other heroes, which is often less than 1.
void Hero::ShowDamage(const DamageData& damage) {
    bool isAbsorbedByShield = damage.RealDmg <= 0;
    if (isAbsorbedByShield) return;
    bool isHitByHero = damage.Agent == ObjectTag::Hero;
    DamageData displayedDamage = damage;
    displayedDamage.Value = isHitByHero ? std::ceil(damage.RealDmg) : damage.RealDmg;
    ShowDamageNumber(displayedDamage, IsPlayer);
}

// Returns a position above the health bar and the name, if they are above the head.
Point Hero::GetNumberPosition() const {
    constexpr float nameHeight = 1.2f, headHeight = 1.2f;
    const float height = BattleRules::GetCurrent().ShowsNames ? nameHeight + headHeight * (Size - 1) : 0;
    return Human::GetNumberPosition() + Vec{0, height};
}

void Hero::Freeze(float duration, ObjectTag cause) {
    bool isFrozenByHero = cause == ObjectTag::Hero;
    Human::Freeze(isFrozenByHero ? duration * Tuning().RatioTimeFreeze : duration, cause);
}

// The tag lets the immunity expire even while the hero's other routines are paused. Otherwise, a hero that blinks in
// red could stay red for the whole pause.
void Hero::StartImmunity(float duration) { Run(immunity, StayImmuneAndBlink(duration), GetLifetimeRoutineTag()); }

void Hero::StartImmunityWithoutBlinking(float duration) {
    Run(immunity, StayImmune(duration), GetLifetimeRoutineTag());
}

Routine Hero::StayImmuneAndBlink(float duration) {
    constexpr Color hurtTint{1, .6f, .56f, .5f};  // not blue, because frozen fighters are blue
    constexpr double blinkInterval = .15;         // seconds
    ScopedHold immunityHold = Immune.SetTemporarily();
    const double endTime = Time::Now() + duration;
    while (Time::Now() < endTime) {
        ScopedHold tintHold = sa->ApplyTint(hurtTint);
        co_await Seconds(blinkInterval);
        tintHold.Release();
        co_await Seconds(blinkInterval);
    }
}

Routine Hero::StayImmune(float duration) {
    if (duration <= 0) co_return;
    constexpr Color immuneTint{1, .9f, .4f, .6f};
    ScopedHold immunityHold = Immune.SetTemporarily();
    ScopedHold tintHold = sa->ApplyTint(immuneTint);
    co_await Seconds(duration);
}

// Assigns a fixed decoy to each attacker, so that attackers do not alternate between several decoys.
const Object& Hero::GetTargetFor(const Component& attacker) {
    std::erase_if(decoys, [](const Ref<Object>& decoy) { return !decoy; });
    if (decoys.empty()) return Owner();
    size_t decoyIndex = GetObjectLifetime(attacker).Slot % decoys.size();
    return *decoys[decoyIndex];
}

std::string Hero::GetParentRoutineTag() const {
    return std::string(AllHeroesTag) + "/" + std::to_string(GetObjectLifetime(*this).Slot);
}

void Hero::Update() {
    Human::Update();
    for (Knife* ring : {knifeIn, knifeOut})
        if (ring) ring->Speed = RotateSpeed;
}

COMPONENT(Hero, Human);
