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
    figure->SetSkin("");  // the "skin" of a figure is its face, which may still be that of a hurt hero
}

// Each hero has a tag of its own, so that its routines can be paused. The slot identifies the hero's object.
std::string Hero::GetParentRoutineTag() const {
    return std::string(AllHeroesTag) + "/" + std::to_string(GetObjectLifetime(*this).Slot);
}

void Hero::Update() {
    Human::Update();
    UpdateKnifeSpeed();
}
