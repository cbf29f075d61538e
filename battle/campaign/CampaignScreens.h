#pragma once
#include <functional>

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
    // Shows the lucky wheel until the player closes it. Calls `grantPrizes` as soon as the player has started the
    // wheel. If the player closes the wheel without spinning, the list of prizes is empty.
    virtual Routine PlayLuckyWheel(std::function<void(const std::vector<LootData>&)> grantPrizes) = 0;
    // Offers to revive the dead hero in exchange for watching an ad.
    virtual Routine OfferRevival() = 0;
    virtual bool HasAcceptedRevival() const = 0;
};
