// The state of a hero: its stats, its figure and its abilities. Other files of this folder contain what happens to a
// hero, for example Hits.cpp, Healing.cpp and Death.cpp.
#include "battle/fighters/Hero.h"

#include "battle/attacks/Knife.h"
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
int createdHeroCount = 0;

void ForgetDestroyedHeroes() {
    std::erase_if(heroes, [](const Ref<Hero>& hero) { return !hero; });
}
}  // namespace

std::vector<Hero*> Hero::GetAll() {
    ForgetDestroyedHeroes();
    return {heroes.begin(), heroes.end()};
}

Hero* Hero::FindNearest(Point position, float radius, const Hero* excluded) {
    Hero* nearestHero = nullptr;
    float nearestDistance = radius;
    for (Hero* hero : heroes) {
        if (!hero || hero == excluded || hero->IsDead()) continue;
        const float distance = Distance(hero->Position(), position);
        if (distance <= nearestDistance) {
            nearestHero = hero;
            nearestDistance = distance;
        }
    }
    return nearestHero;
}

void Hero::OnWake() {
    ForgetDestroyedHeroes();
    heroes.push_back(this);
    createdHeroCount++;
    Identity = std::to_string(createdHeroCount);
}

// Starts a new life. Human::Set() calls GetData().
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

// Resets the stats to those of the hero's type. Subclasses add the bonuses.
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
    if (!sa) return;
    sa->HasDarkRim = !IsPlayer;
    sa->SetSkin("");  // the figure may show the face of a hero that was hurt before
}

void Hero::AddMaxHp(float amount) {
    const float healthFraction = Hp / MaxHp;
    const float wholeAmount = std::round(amount);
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

// Returns a new hit, which is critical with the hero's chance.
DamageData Hero::Damage() {
    DamageData hit{.Agent = ObjectTag::Hero, .Value = Dmg, .Source = this};
    hit.IsCrit = MathExtension::RollChance(RateCrit / 100);
    if (hit.IsCrit) hit.Value *= DmgCrit / 100;
    return hit;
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
