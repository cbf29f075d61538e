#pragma once
#include "ui/progression/heroes/UICollection.h"

class PetSave;
struct UpgradePetEntity;

// The page of the pets. The player can take one pet into battle. Upgrades cost fragments and a currency.
class UIPet : public UICollection {
public:
    Text* txtDmg = nullptr;                    // bonus for the hero's damage or health
    Image* iconStatImg = nullptr;              // icon of this bonus
    Object* fragmentPetGO = nullptr;           // price of the next level in fragments
    Text* fragmentAmountRequireTxt = nullptr;  // text of this price
    Object* buttonRestoreGO = nullptr;         // button that resets the pet's levels
    Object* objNoti = nullptr;                 // notification dot on the upgrade button
    FIELDS_AFTER(UICollection, objNoti, txtDmg, iconStatImg, fragmentAmountRequireTxt, fragmentPetGO, buttonRestoreGO)
    ACTIONS(Upgrade, RevertPetOnClicked)

    void Upgrade();
    // Opens the panel that resets the pet's levels.
    void RevertPetOnClicked();

protected:
    void OnWake() override;
    std::vector<CollectionEntry> GetEntries() const override;
    void ShowDetails() override;
    const Object& GetUpgradeButton() const override;
    void ShowUpgradePrice() override;
    void SelectDisplayedEntryForBattle() override;
    void UnlockDisplayedEntry() override;
    void MarkDisplayedEntryAsSeen() override;

private:
    Text& BonusForHero() const { return *txtDmg; }
    void ShowBonusForHero(int petLevel);
    void ShowFragmentPriceAndResetButton(int petLevel);
    // Returns the viewed pet. Requires that the player owns the pet.
    PetSave& GetDisplayedPet() const;
    // Returns the price of the viewed pet's next level, or nullptr if the pet has the maximum level.
    const UpgradePetEntity* FindNextLevel() const;
};
