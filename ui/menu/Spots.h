#pragma once
#include "content/progression/Chest.h"
#include "ui/menu/UIFixMenu.h"

// The places of the menu that a hand may point at, whether they are on the screen just now or not.
namespace Spots {

Object* Tab(TabViewStatus status);
Object* PlayButton();

// The card of the silver or the royal chest in the shop.
Object* Chest(ChestType type);
// The button that opens the royal one with a key.
Object* RoyalKey();

// The card of the best piece that the hero does not wear; nothing while none is listed.
Object* FirstInBag();
// The button that puts on the piece which the player looks at.
Object* EquipButton();
// The hero with the slots around him.
Object* WornGear();
// What leads from his gear to all heroes.
Object* HeroesTab();
// The button for the chosen hero's next level or star, or the one that says that he has them all.
Object* HeroUpgradeButton();

// The Arena tab's way into a duel.
Object* DuelButton();

}  // namespace Spots
