// The Hero tab of the menu. It has three pages, which have tabs of their own: for equipment, heroes and pets. Above the
// first two pages are the selected hero and a small pet, and above the page of the pets is one large pet.
#include "ui/progression/UIHero.h"

#include "engine/screen/Motion.h"
#include "framework/Events.h"
#include "panels/dialogs/ShowToast.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"

namespace {
constexpr int NoPet = -1;

// Shows an idle hero or pet, for example "Hero/3".
void ShowFigure(Puppet& figure, const std::string& figureName) {
    figure.puppet = Figure::Find(figureName);
    figure.PlayLooping("Idle");
}
}  // namespace

void UITabHero::SetSelected(bool isSelected) {
    constexpr float selectedHeight = 88, normalHeight = 70;  // pixels
    mask->SetActive(isSelected);
    GetComponent<Box>()->H = isSelected ? selectedHeight : normalHeight;
}

void UIHero::OnWake() {
    Listen(On::SetSkin, &UIHero::ShowHero);
    Listen(On::SetPet, &UIHero::ShowPetBesideHero);
}

void UIHero::Show() {
    Save::Equipment.UpdatePower();  // depends on tables, which may have changed
    Save::Hero.UpdatePower();
    UIBackableView::Show();
    OpenTab(TabHeroStatus::Equipment);
    On::CheckDotBlacksmith.Post();
}

void UIHero::OpenTab(TabHeroStatus selectedTab) {
    const bool hasPage = selectedTab != TabHeroStatus::None;
    if (!hasPage) {
        ShowToast("Coming soon");
        return;
    }
    ShowFiguresAbovePage(selectedTab);
    ShowPage(selectedTab);
    for (UITabHero* tab : tabItems) tab->SetSelected(tab->status == selectedTab);
}

void UIHero::ShowFiguresAbovePage(TabHeroStatus selectedTab) {
    constexpr float centerX = 0, leftX = -260;  // pixels from the center
    const bool showsLargePet = selectedTab == TabHeroStatus::Pet;
    const bool hasDescriptionBesideHero = selectedTab == TabHeroStatus::Skin;
    HeroWithPet().SetActive(!showsLargePet);
    LargePetView().SetActive(showsLargePet);
    ShowHero(Save::Hero.SelectedHero());
    ShowPetBesideHero(Save::Hero.Pet);
    MoveHeroTo(hasDescriptionBesideHero ? leftX : centerX);
}

// Also hides and shows a page that is already open, because a page updates itself when it becomes active.
void UIHero::ShowPage(TabHeroStatus tab) {
    for (Object* page : {&EquipmentPage(), &HeroesPage(), &PetsPage()}) page->SetActive(false);
    if (tab == TabHeroStatus::Equipment) EquipmentPage().SetActive(true);
    else if (tab == TabHeroStatus::Skin) HeroesPage().SetActive(true);
    else if (tab == TabHeroStatus::Pet) PetsPage().SetActive(true);
}

void UIHero::MoveHeroTo(float targetX) {
    constexpr float moveDuration = .3f;  // seconds
    Box& heroBox = *HeroWithPet().GetComponent<Box>();
    Animate(HeroWithPet(), {.Seconds = moveDuration},
            [&heroBox, startX = heroBox.X, targetX](float progress) { heroBox.X = Lerp(startX, targetX, progress); });
}

void UIHero::ShowHero(int heroId) { ShowFigure(HeroFigure(), "Hero/" + std::to_string(heroId)); }

void UIHero::ShowPetBesideHero(int petId) {
    const bool hasPet = petId != NoPet;
    PetBesideHero().Owner().SetActive(hasPet);
    if (hasPet) ShowFigure(PetBesideHero(), "Pet/" + std::to_string(petId));
}

void UIHero::ShowLargePet(int petId) { ShowFigure(LargePetFigure(), "Pet/" + std::to_string(petId)); }

void UIHero::PlayUpgradeAnimation() {
    constexpr float flashDuration = .12f;  // seconds
    constexpr float growth = .2f;          // fraction of the normal size
    for (Puppet* figure : {&HeroFigure(), &LargePetFigure()}) {
        figure->Flash(flashDuration);
        Pulse(figure->Owner(), growth);
    }
}

COMPONENT(UITabHero);
COMPONENT(UIHero, UIBackableView);
