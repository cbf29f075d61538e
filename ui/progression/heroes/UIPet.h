#pragma once
#include "ui/progression/heroes/UICollection.h"

// The pets. One of them comes along into battle; its levels cost pet fragments and a currency.
class UIPet : public UICollection {
public:
    Text* txtDmg = nullptr;  // what it gives its hero
    Image* iconStatImg = nullptr;
    Text* fragmentAmountRequireTxt = nullptr;
    Object *fragmentPetGO = nullptr, *buttonRestoreGO = nullptr;
    Object* objNoti = nullptr;  // on the button for a level
    FIELDS_AFTER(UICollection, objNoti, txtDmg, iconStatImg, fragmentAmountRequireTxt, fragmentPetGO, buttonRestoreGO)
    ACTIONS(Upgrade, RevertPetOnClicked)

    void Upgrade();
    // To the panel that takes all its levels back.
    void RevertPetOnClicked();

protected:
    void OnWake() override;
    std::vector<CollectionEntry> GetEntries() const override;
    void ShowDetails() override;
    Object* GetUpgradeButton() override;
    void SelectForBattle() override;
    void AddToOwned() override;
    void MarkAsSeen() override;
};
