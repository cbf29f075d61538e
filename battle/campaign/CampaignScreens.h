#pragma once
#include "content/Loot.h"
#include "engine/world/Routine.h"

// Screens that the campaign shows during a run. The battle's scene implements them. Each routine ends when the player
// has closed the screen.
class CampaignScreens {
public:
    virtual ~CampaignScreens() = default;

    // Shows the first cards at the start of a zone.
    virtual Routine ShowFirstCards() = 0;
    // Shows the cards for one level-up.
    virtual Routine ShowLevelUpCards() = 0;
    // Shows the progress of the run before each level except the first.
    virtual Routine ShowRunProgress() = 0;
    // Shows the lucky wheel until the player spins or closes it.
    virtual Routine ShowLuckyWheel() = 0;
    // Returns the prizes of the next spin, or an empty list if the player closed the wheel without spinning.
    virtual std::vector<LootData> GetWheelPrizes() const = 0;
    // Plays the spin and shows the prizes.
    virtual Routine PlayWheelSpin() = 0;
    // Offers to revive the dead hero in exchange for watching an ad.
    virtual Routine OfferRevival() = 0;
    virtual bool HasAcceptedRevival() const = 0;
};
