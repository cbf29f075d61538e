#pragma once
#include "engine/screen/Button.h"
#include "engine/view/Puppet.h"
#include "panels/UIView.h"

ENUM(TabHeroStatus, None = -1, Equipment, Skin, Pet)

// A tab for one page of the Hero tab. It is highlighted while its page is open.
class UITabHero : public Component {
public:
    TabHeroStatus status = TabHeroStatus::None;
    Object* mask = nullptr;
    FIELDS(status, mask)

    void SetSelected(bool isSelected);
    void Active(TabHeroStatus selectedTab) { SetSelected(selectedTab == status); }
};

// The Hero tab, with pages for the equipment, all heroes and the pets. The selected hero and pet are visible above the
// page.
class UIHero : public UIBackableView {
public:
    Object *equipment = nullptr, *skin = nullptr, *pet = nullptr;  // pages for equipment, heroes and pets
    std::vector<UITabHero*> tabItems;
    Object* viewEquip = nullptr;                   // visible above the pages for equipment and heroes
    Puppet *posSkin = nullptr, *posPet = nullptr;  // the hero and the pet in it
    Object* viewPet = nullptr;                     // visible above the page for pets
    Puppet* posViewPet = nullptr;                  // the large pet in it
    FIELDS_AFTER(UIBackableView, equipment, skin, pet, tabItems, viewEquip, viewPet, posSkin, posPet, posViewPet)
    ACTIONS(ChangeStatus)

    void Show() override;
    // Opens a tab. For `None`, shows a toast that the tab does not exist yet.
    void OpenTab(TabHeroStatus selectedTab);
    void ChangeStatus(TabHeroStatus selectedTab) { OpenTab(selectedTab); }
    void SetHero(int heroId);
    // Shows a pet beside the hero, or none if `petId` is -1.
    void SetPet(int petId);
    // Shows a large pet on the page of the pets.
    void SetViewPet(int shownPetId);
    // Plays an upgrade effect on the hero and the large pet.
    void PlayUpgradeAnimation();

protected:
    void OnWake() override;

private:
    void ShowHeroAndPetForTab(TabHeroStatus selectedTab);
    void ShowTabContent(TabHeroStatus tab);
    // Moves the hero horizontally to `targetX`, in pixels from the center.
    void MoveHeroTo(float targetX);
};
