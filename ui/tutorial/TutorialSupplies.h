#pragma once

// Grants the items and currencies that a tutorial requires. Each function grants them only once, so that the player
// gains nothing by repeating an interrupted tutorial.
namespace TutorialSupplies {

// Grants a key for the royal chest if the player has none.
void GrantRoyalChestKey();
// Lets the player try out a hero upgrade in the tutorial: grants the currency and the copies of the selected hero that
// are missing for the hero's next star. Does nothing if the hero has all stars.
void GrantMaterialsForHeroStar();
// Returns the price of the star that the player has just bought in the tutorial, because this star is a present.
void RefundStar(int heroId);
// Whether the player can pay for the next upgrade of the selected hero.
bool CanAffordHeroUpgrade();

}  // namespace TutorialSupplies
