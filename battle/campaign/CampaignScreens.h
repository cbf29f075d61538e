#pragma once
#include "content/Loot.h"
#include "engine/world/Routine.h"

// What the campaign shows and asks. The battle's scene fills it in; each routine ends when the player has seen it or
// answered, and what follows from that is the battle's business.
class CampaignScreens {
public:
    virtual ~CampaignScreens() = default;

    // His first cards, before a zone begins.
    virtual Routine ChooseFirstCards() = 0;
    // The cards of one level that he has risen.
    virtual Routine ChooseCards() = 0;
    // How far the run has come, before every other level.
    virtual Routine ShowLevel() = 0;
    // The wheel, until he sets it going.
    virtual Routine OfferSpin() = 0;
    // What it will stop on. Nothing if it was put away unturned.
    virtual std::vector<LootData> GetPrizes() const = 0;
    // It turns, and he takes what it has brought.
    virtual Routine ShowPrizes() = 0;
    // He has fallen, and may stand up again for an ad.
    virtual Routine OfferRevival() = 0;
    virtual bool HasAcceptedRevival() const = 0;
};
