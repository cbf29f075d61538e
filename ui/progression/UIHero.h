#pragma once
#include "engine/screen/Button.h"
#include "engine/view/Puppet.h"
#include "panels/UIView.h"

ENUM(TabHeroStatus, None = -1, Equipment, Skin, Pet)

// Leads to one part of the Hero tab; the chosen one stands out.
class UITabHero : public Component {
public:
    TabHeroStatus status = TabHeroStatus::None;
    Object* mask = nullptr;
    FIELDS(status, mask)

    void Active(TabHeroStatus selected);
};

// The Hero tab: his gear, all heroes, and the pets. Above them stand the hero and the pet that the player has chosen.
class UIHero : public UIBackableView {
public:
    Object *equipment = nullptr, *skin = nullptr, *pet = nullptr;  // its parts
    std::vector<UITabHero*> tabItems;
    Object *viewEquip = nullptr, *viewPet = nullptr;  // the hero with his pet; a pet alone
    Puppet *posSkin = nullptr, *posPet = nullptr, *posViewPet = nullptr;
    FIELDS_AFTER(UIBackableView, equipment, skin, pet, tabItems, viewEquip, viewPet, posSkin, posPet, posViewPet)
    ACTIONS(ChangeStatus)

    void Show() override;
    void ChangeStatus(TabHeroStatus status);
    void SetHero(int heroId);
    // -1: no pet.
    void SetPet(int petId);
    // The large one of the pets' view.
    void SetViewPet(int petId);
    // Whoever stands there has become stronger, and shows it.
    void PlayUpgradeAnimation();

protected:
    void OnWake() override;
};
