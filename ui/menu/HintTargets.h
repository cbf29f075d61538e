#pragma once
#include "content/progression/Chest.h"
#include "ui/menu/UIFixMenu.h"

// Functions that return menu objects for the tutorial hand to point at. The objects may be hidden.
namespace HintTargets {

Object* FindTab(TabViewStatus tab);
Object* FindPlayButton();

// Returns the card of the silver or royal chest in the shop.
Object* FindChestCard(ChestType type);
// Returns the button that opens the royal chest with a key.
Object* FindRoyalChestKeyButton();

// Returns the card of the best piece of equipment that the hero does not wear, or nullptr if the list is empty.
Object* FindBestUnequippedItem();
// Returns the button that equips the displayed piece.
Object* FindEquipButton();
// Returns the menu object that contains the hero and the equipment slots.
Object* FindEquipmentSlots();
// Returns the tab with all heroes.
Object* FindHeroesTab();
// Returns the button that upgrades the selected hero, or the label for a hero with the maximum level.
Object* FindHeroUpgradeButton();

// Returns the button of the Arena tab that starts a duel.
Object* FindDuelButton();

}  // namespace HintTargets
