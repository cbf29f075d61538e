// The Hero tab of the menu. It shows the selected hero and pet above the pages for gear, heroes and pets. In names of
// the code, `Skin` means the hero.
#include "ui/progression/UIHero.h"

#include "engine/screen/Motion.h"
#include "framework/Events.h"
#include "panels/dialogs/ShowToast.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"

namespace {
constexpr int NoFigure = -1;  // ID that hides a puppet

// Shows the idle figure "`folder`/`id`". Hides the puppet if `id` is `NoFigure`.
void ShowFigure(Puppet& puppet, const std::string& folder, int id) {
    const bool hasFigure = id != NoFigure;
    puppet.Owner().SetActive(hasFigure);
    if (!hasFigure) return;
    puppet.puppet = Figure::Find(folder + "/" + std::to_string(id));
    puppet.PlayLooping("Idle");
}
}  // namespace

void UITabHero::SetSelected(bool isSelected) {
    constexpr float selectedHeight = 88, normalHeight = 70;  // pixels
    mask->SetActive(isSelected);
    GetComponent<Box>()->H = isSelected ? selectedHeight : normalHeight;
}

void UIHero::OnWake() {
    Listen(On::SetSkin, &UIHero::SetHero);
    Listen(On::SetPet, &UIHero::SetPet);
}

void UIHero::Show() {
    Save::Equipment.UpdatePower();  // depends on tables, which may have changed
    Save::Hero.UpdatePower();
    UIBackableView::Show();
    OpenTab(TabHeroStatus::Equipment);
    On::CheckDotBlacksmith.Post();
}

void UIHero::OpenTab(TabHeroStatus selectedTab) {
    if (selectedTab == TabHeroStatus::None) {
        ShowToast("Coming soon");
        return;
    }
    ShowHeroAndPetForTab(selectedTab);
    ShowTabContent(selectedTab);
    for (UITabHero* tab : tabItems) tab->SetSelected(tab->status == selectedTab);
}

// Shows the selected hero and pet, or a single large pet in the tab of the pets.
void UIHero::ShowHeroAndPetForTab(TabHeroStatus selectedTab) {
    constexpr float centerX = 0, leftX = -260;  // pixels from the center
    const bool showsLargePet = selectedTab == TabHeroStatus::Pet;
    const bool needsRoomForDescription = selectedTab == TabHeroStatus::Skin;
    viewEquip->SetActive(!showsLargePet);
    viewPet->SetActive(showsLargePet);
    SetHero(Save::Hero.Skin);
    SetPet(Save::Hero.Pet);
    MoveHeroTo(needsRoomForDescription ? leftX : centerX);
}

void UIHero::ShowTabContent(TabHeroStatus tab) {
    // A page updates itself when it becomes active. So hide the page even if it was already open.
    for (Object* page : {equipment, skin, pet}) page->SetActive(false);
    if (tab == TabHeroStatus::Equipment) equipment->SetActive(true);
    else if (tab == TabHeroStatus::Skin) skin->SetActive(true);
    else if (tab == TabHeroStatus::Pet) pet->SetActive(true);
}

void UIHero::MoveHeroTo(float targetX) {
    constexpr float moveDuration = .3f;  // seconds
    Box& heroBox = *viewEquip->GetComponent<Box>();
    Animate(*viewEquip, {.Seconds = moveDuration},
            [&heroBox, startX = heroBox.X, targetX](float progress) { heroBox.X = Lerp(startX, targetX, progress); });
}

void UIHero::SetHero(int heroId) { ShowFigure(*posSkin, "Hero", heroId); }
void UIHero::SetPet(int petId) { ShowFigure(*posPet, "Pet", petId); }
void UIHero::SetViewPet(int shownPetId) { ShowFigure(*posViewPet, "Pet", shownPetId); }

void UIHero::PlayUpgradeAnimation() {
    constexpr float flashDuration = .12f;  // seconds
    constexpr float growth = .2f;          // fraction of the normal size
    for (Puppet* figure : {posSkin, posViewPet}) {
        figure->Flash(flashDuration);
        Pulse(figure->Owner(), growth);
    }
}

COMPONENT(UITabHero);
COMPONENT(UIHero, UIBackableView);
