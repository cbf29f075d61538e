#pragma once
#include "content/progression/Chest.h"
#include "ui/menu/UIFixMenu.h"

// The places of the menu that a hand may point at, whether they are on the screen just now or not.
namespace HintTargets {

Object* FindTab(TabViewStatus status);
Object* FindPlayButton();

// The card of the silver or the royal chest in the shop.
Object* FindChestCard(ChestType type);
// The button that opens the royal one with a key.
Object* FindRoyalChestKeyButton();

// The card of the best piece that the hero does not wear; nothing while none is listed.
Object* FindBestUnwornPiece();
// The button that puts on the piece which the player looks at.
Object* FindEquipButton();
// The hero with the slots around him.
Object* FindWornEquipment();
// What leads from his gear to all heroes.
Object* FindHeroesTab();
// The button for the chosen hero's next level or star, or the one that says that he has them all.
Object* FindHeroUpgradeButton();

// The Arena tab's way into a duel.
Object* FindDuelButton();

}  // namespace HintTargets
