// The life and the figure of a hero. HeroStats.cpp contains its stats. Other files of this folder contain what happens
// to a hero, for example Hits.cpp, Healing.cpp and Death.cpp.
#include "battle/fighters/Hero.h"

#include "battle/fight/BattleRules.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "framework/ResourceManager.h"

COMPONENT(Hero, Human);

void Hero::StartNewLife() {
    hasDied = false;
    pauseWhileDead.Release();
    Human::StartNewLife();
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

void Hero::SetSkin(int skin) {
    Skin = skin;
    if (Puppet* previousFigure = GetFigure()) Pool::Release(previousFigure->Owner());
    const Template* figureTemplate = ResourceManager::LoadAnimation("Hero/" + std::to_string(skin));
    Puppet* figure = figureTemplate ? Pool::Spawn<Puppet>(*figureTemplate, *posSkin) : nullptr;
    SetFigure(figure);
    if (!figure) return;
    figure->HasDarkRim = !IsPlayer;
    figure->SetSkin("");  // the figure may show the face of a hero that was hurt before
}

Evolutions Hero::GetUnlockedEvolutions(int abilityIndex) const {
    Evolutions evolutions{};
    if (IsTitan) return evolutions;
    for (int index = 0; index < int(evolutions.size()); index++)
        evolutions[size_t(index)] = LearntAbilities.HasEvolution(abilityIndex, index);
    return evolutions;
}

void Hero::AddDecoy(Object& decoy) {
    std::erase_if(decoys, [](const Ref<Object>& previousDecoy) { return !previousDecoy; });
    decoys.push_back(&decoy);
}

// Distributes the attackers among the decoys. An attacker keeps its decoy until a decoy appears or disappears.
const Object& Hero::GetTargetFor(const Component& attacker) const {
    std::vector<const Object*> existingDecoys;
    for (const Object* decoy : decoys)
        if (decoy) existingDecoys.push_back(decoy);
    if (existingDecoys.empty()) return Owner();
    return *existingDecoys[GetObjectLifetime(attacker).Slot % existingDecoys.size()];
}

// Each hero has a tag of its own, so that its routines can be paused.
std::string Hero::GetParentRoutineTag() const {
    return std::string(AllHeroesTag) + "/" + std::to_string(GetObjectLifetime(*this).Slot);
}

void Hero::Update() {
    Human::Update();
    UpdateKnifeSpeed();
}
