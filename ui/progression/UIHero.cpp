#include "ui/progression/UIHero.h"

#include "engine/screen/Motion.h"
#include "framework/Events.h"
#include "panels/dialogs/ShowToast.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"

namespace {
void ShowFigure(Puppet& puppet, const char* kind, int id) {
    puppet.Owner().SetActive(id != -1);
    if (id == -1) return;
    puppet.puppet = Figure::Find(kind + std::to_string(id));
    puppet.PlayLooping("Idle");
}
}  // namespace

void UITabHero::Active(TabHeroStatus selectedTab) {
    constexpr float selectedHeight = 88, normalHeight = 70;
    mask->SetActive(selectedTab == status);
    GetComponent<Box>()->H = selectedTab == status ? selectedHeight : normalHeight;
}

void UIHero::OnWake() {
    Listen(On::SetSkin, &UIHero::SetHero);
    Listen(On::SetPet, &UIHero::SetPet);
}

void UIHero::Show() {
    Save::Equipment.Calculator();
    Save::Hero.Calculator();
    UIBackableView::Show();
    ChangeStatus(TabHeroStatus::Equipment);
    On::CheckDotBlacksmith.Post();
}

void UIHero::ChangeStatus(TabHeroStatus status) {
    if (status == TabHeroStatus::None) return ShowToast("Coming soon");
    viewEquip->SetActive(status != TabHeroStatus::Pet);
    viewPet->SetActive(status == TabHeroStatus::Pet);
    SetHero(Save::Hero.Skin);
    SetPet(Save::Hero.Pet);
    for (Object* page : {equipment, skin, pet}) page->SetActive(false);  // restarts a page that was already open
    equipment->SetActive(status == TabHeroStatus::Equipment);
    skin->SetActive(status == TabHeroStatus::Skin);
    pet->SetActive(status == TabHeroStatus::Pet);
    for (UITabHero* tab : tabItems) tab->Active(status);
    constexpr float heroPageX = -260;  // pixels; makes room for the description of the hero
    Box& viewBox = *viewEquip->GetComponent<Box>();
    float targetX = status == TabHeroStatus::Skin ? heroPageX : 0;
    Animate(*viewEquip, {.Seconds = .3f},
            [&viewBox, from = viewBox.X, targetX](float t) { viewBox.X = Lerp(from, targetX, t); });
}

void UIHero::SetHero(int heroId) { ShowFigure(*posSkin, "Hero/", heroId); }
void UIHero::SetPet(int petId) { ShowFigure(*posPet, "Pet/", petId); }
void UIHero::SetViewPet(int petId) { ShowFigure(*posViewPet, "Pet/", petId); }

void UIHero::PlayUpgradeAnimation() {
    for (Puppet* figure : {posSkin, posViewPet}) {
        figure->Flash(.12f);
        Pulse(figure->Owner(), .2f);
    }
}

COMPONENT(UITabHero)
COMPONENT(UIHero, UIBackableView)
