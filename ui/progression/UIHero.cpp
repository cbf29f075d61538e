#include "ui/progression/UIHero.h"

#include "engine/world/Tween.h"
#include "framework/Events.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"

namespace {
void ShowFigure(Puppet& puppet, const char* kind, int id) {
    puppet.Owner().SetActive(id != -1);
    if (id == -1) return;
    puppet.puppet = Figure::Find(kind + std::to_string(id));
    puppet.Play("Idle", true);
}
}  // namespace

void UIHero::OnWake() {
    Listen(On::SetSkin, &UIHero::SetHero);
    Listen(On::SetPet, &UIHero::SetPet);
}

void UIHero::Show() {
    Save::Equipment.Calculator();
    Save::Hero.Calculator();
    UIBackableView::Show();
    SetHero(Save::Hero.Skin);
    SetPet(Save::Hero.Pet);
    ChangeStatus(TabHeroStatus::Equipment);
    On::CheckDotBlacksmith.Post();
}

void UIHero::ChangeStatus(TabHeroStatus status) {
    equipment->SetActive(status == TabHeroStatus::Equipment);
    skin->SetActive(status == TabHeroStatus::Skin);
    pet->SetActive(status == TabHeroStatus::Pet);
    for (UITabHero* tab : tabItems) tab->Active(status);
    // What is told of a hero or pet stands beside it.
    MoveTo(*preview, {status == TabHeroStatus::Equipment ? 0.f : -240.f, preview->Position.Y}, {.Seconds = .3f});
}

void UIHero::SetHero(int id) { ShowFigure(*posSkin, "Hero/", id); }
void UIHero::SetPet(int id) { ShowFigure(*posPet, "Pet/", id); }

COMPONENT(UITabHero)
COMPONENT(UIHero, UIBackableView)
