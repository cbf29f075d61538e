// The state of a hero: its stats, its figure and its abilities. Other files of this folder contain what happens to a
// hero, for example Hits.cpp, Healing.cpp and Death.cpp.
#include "battle/fighters/Hero.h"

#include "battle/fight/BattleRules.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "framework/ResourceManager.h"

COMPONENT(Hero, Human);

// Human::StartNewLife() also calls LoadStats().
void Hero::StartNewLife() {
    hasDied = false;
    pauseWhileDead.Release();
    Human::StartNewLife();
    SetStatus(HumanStatus::Idle);
    SetHitCollidersEnabled(true);
    SetKnivesVisible(BattleRules::GetCurrent().KnivesAlwaysVisible);
    ShowName();
}

// Loads the stats of the hero's type. Subclasses add the bonuses.
void Hero::LoadStats() {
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
    RotateSpeed.Base = baseStats.RotateSpeed;
    NumberInKnife = baseStats.NumberInKnife;
    NumberOutKnife = baseStats.NumberOutKnife;
}

void Hero::ShowName() {
    if (!nameHero) return;
    nameHero->Owner().SetActive(BattleRules::GetCurrent().ShowsNames);
    nameHero->SetText(Name);
    nameHero->Tint = Constant::NameColors[size_t(NameColorIndex) % Constant::NameColors.size()];
}

void Hero::SetSkin(int skin) {
    Skin = skin;
    if (GetFigure()) Pool::Release(GetFigure()->Owner());
    const Template* figureTemplate = ResourceManager::LoadAnimation("Hero/" + std::to_string(skin));
    SetFigure(figureTemplate ? Pool::Spawn<Puppet>(*figureTemplate, *posSkin) : nullptr);
    if (!GetFigure()) return;
    GetFigure()->HasDarkRim = !IsPlayer;
    GetFigure()->SetSkin("");  // the figure may show the face of a hero that was hurt before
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

DamageData Hero::CreateHit() {
    DamageData hit{.Agent = ObjectTag::Hero, .Value = Dmg, .Source = this};
    hit.IsCrit = MathExtension::RollChance(RateCrit / 100);
    if (hit.IsCrit) hit.Value *= DmgCrit / 100;
    return hit;
}

// Assigns a fixed decoy to each attacker, so that attackers do not alternate between several decoys.
const Object& Hero::GetTargetFor(const Component& attacker) {
    std::erase_if(decoys, [](const Ref<Object>& decoy) { return !decoy; });
    if (decoys.empty()) return Owner();
    const size_t decoyIndex = GetObjectLifetime(attacker).Slot % decoys.size();
    return *decoys[decoyIndex];
}

std::string Hero::GetParentRoutineTag() const {
    return std::string(AllHeroesTag) + "/" + std::to_string(GetObjectLifetime(*this).Slot);
}

void Hero::Update() {
    Human::Update();
    UpdateKnifeSpeed();
}
