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
int entered = 0;
}  // namespace

std::vector<Hero*> Hero::All() {
    std::erase_if(heroes, [](const Ref<Hero>& hero) { return !hero; });
    return {heroes.begin(), heroes.end()};
}

Hero* Hero::NearestTo(Point place, float radius, const Hero* except) {
    Hero* nearest = nullptr;
    for (Hero* hero : heroes) {
        if (!hero || hero == except || hero->IsDead()) continue;
        float distance = Distance(hero->Position(), place);
        if (distance > radius) continue;
        nearest = hero;
        radius = distance;
    }
    return nearest;
}

void Hero::OnWake() {
    std::erase_if(heroes, [](const Ref<Hero>& hero) { return !hero; });
    heroes.push_back(this);
    Identity = std::to_string(++entered);
}

void Hero::Set() {
    died = false;
    dead.Release();
    Human::Set();
    SetStatus(HumanStatus::Idle);
    SetTouchable(true);
    WhirlKnives(BattleRules::S().KnivesTurnAlways);
    if (!nameHero) return;
    nameHero->Owner().SetActive(BattleRules::S().ShowsNames);
    nameHero->SetText(Name);
    nameHero->Tint = Constant::NameColors[size_t(NameColor) % Constant::NameColors.size()];
}

void Hero::GetData() {
    MaxHp = Hp = float(Entity->Hp);
    Dmg.Base = Entity->Dmg;
    SpeedMove.Base = Entity->SpeedMove;
    RateCrit = Entity->RateCrit;
    DmgCrit = Entity->DmgCrit;
    DmgNegate = Luck = LearntHp = 0;
    RotateSpeed.Base = Entity->RotateSpeed;
    NumberInKnife = Entity->NumberInKnife;
    NumberOutKnife = Entity->NumberOutKnife;
}

void Hero::SetSkin(int skin) {
    Skin = skin;
    if (sa) Pool::Release(sa->Owner());
    sa = nullptr;
    if (auto* figure = ResourceManager::LoadAnimation("Hero/" + std::to_string(skin)))
        sa = Pool::Spawn<Puppet>(*figure, *posSkin);
}

void Hero::LearnHp(float more) {
    float share = Hp / MaxHp;
    more = std::round(more);  // the sum is the same in whatever steps he has learnt it
    LearntHp += more;
    MaxHp += more;
    SetHp(share * MaxHp);
}

float Hero::StarBonus(StarType type) const {
    auto star = StatStar.find(type);
    return star == StatStar.end() ? 0 : star->second;
}

Evolutions Hero::EvolutionsOf(int index) const {
    Evolutions has{};
    if (IsTitan) return has;
    for (int step = 0; step < int(has.size()); step++) has[size_t(step)] = Picks.HasEvolution(index, step);
    return has;
}

DamageData Hero::Damage() {
    DamageData hit{.Agent = ObjectTag::Hero, .Value = Dmg, .Source = this};
    hit.IsCrit = MathExtension::RandomInRange(RateCrit / 100);
    if (hit.IsCrit) hit.Value *= DmgCrit / 100;
    return hit;
}

void Hero::Hit(DamageData damage) {
    bool isSafe = Immune || Time::IsPaused();  // nobody falls behind a pause or the cards by a blow that was on its way
    if (damage.Source == this || isSafe || IsDead()) return;
    damage.Value = GetDmgValue(damage) * (1 - std::clamp(DmgNegate / 100, 0.f, .5f));
    if (damage.Value > 0) {
        On::BeforeHitHero.Post({*this, damage});  // armour takes its share of this copy
        if (shield) damage.Value = shield->Hit(damage.Value);
        float lost = damage.GetRealValueDmg();
        Human::Hit(damage);
        On::HitHero.Post();
        if (damage.Agent == ObjectTag::Hero) sa->Flash(.05f);
        else if (damage.IsDirect && !immunity.IsRunning()) BeImmune(Tuning().InvicibleTimeWhenHit);
        SubtractHp(lost);
        On::AfterHitHero.Post({*this, damage});
        if (IsDead()) Die(damage.Source);
    }
    On::HeroTakeDmgEvent.Post(*this);
}

float Hero::GetDmgValue(const DamageData& damage) const { return BattleRules::S().DamageTaken(*this, damage); }

// Heroes do each other little harm with each hit: fractions would only be noise.
void Hero::ShowDamage(const DamageData& damage) {
    if (damage.RealDmg <= 0) return;  // his shield has caught it
    DamageData shown = damage;
    shown.Value = damage.Agent == ObjectTag::Hero ? std::ceil(damage.RealDmg) : damage.RealDmg;
    ShowNumber(shown, IsPlayer);
}

void Hero::Freeze(float seconds, ObjectTag agent) {
    Human::Freeze(agent == ObjectTag::Hero ? seconds * Tuning().RatioTimeFreeze : seconds, agent);
}

void Hero::BeImmune(float seconds, bool blinks) {
    Run(immunity, Immunity(seconds, blinks), TagOfLife());  // it runs out in a pause too, or he would stay half seen
}

Routine Hero::Immunity(float seconds, bool blinks) {
    constexpr Color hurt{1, .6f, .56f, .2f}, unseen{1, .9f, .4f, .2f};  // blue is whoever is frozen
    Hold immune = Immune.Acquire();
    for (double end = Time::Now() + seconds; Time::Now() < end;) {
        Hold faint = sa->ApplyTint(blinks ? hurt : unseen);
        co_await Seconds(blinks ? .15 : seconds);
        faint.Release();
        if (blinks) co_await Seconds(.15);
    }
}

// Each stays with the one he has chosen, or a crowd would tremble between two of them.
const Object& Hero::AimOf(const Component& attacker) {
    std::erase_if(decoys, [](const Ref<Object>& decoy) { return !decoy; });
    return decoys.empty() ? Owner() : *decoys[GetLife(attacker).Slot % decoys.size()];
}

std::string Hero::OwnTag() const { return std::string(TagOfAll) + "/" + std::to_string(GetLife(*this).Slot); }

void Hero::Update() {
    Human::Update();
    for (Knife* ring : {knifeIn, knifeOut})
        if (ring) ring->Speed = RotateSpeed;
}

COMPONENT(Hero, Human)
