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
    puppet.Play("Idle", true);
}
}  // namespace

void UITabHero::Active(TabHeroStatus selected) {
    constexpr float tall = 88, low = 70;
    mask->SetActive(selected == status);
    Get<Box>()->H = selected == status ? tall : low;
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
    for (Object* part : {equipment, skin, pet}) part->SetActive(false);  // one that is chosen again begins anew
    equipment->SetActive(status == TabHeroStatus::Equipment);
    skin->SetActive(status == TabHeroStatus::Skin);
    pet->SetActive(status == TabHeroStatus::Pet);
    for (UITabHero* tab : tabItems) tab->Active(status);
    constexpr float aside = -260;  // pixels: what is told of a hero stands beside him
    Box& place = *viewEquip->Get<Box>();
    float to = status == TabHeroStatus::Skin ? aside : 0;
    Animate(*viewEquip, {.Seconds = .3f}, [&place, from = place.X, to](float t) { place.X = Lerp(from, to, t); });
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
