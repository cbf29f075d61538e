#include "framework/Events.h"
#include "save/player/Offers.h"
#include "save/quests/BattlePass.h"

namespace {
// Connects the battle pass with the offer that sells its premium rewards. Belongs to the pass's menu button.
class BattlePassOfferWatch : public Component {
    void OnWake() override { Listen(On::BuyOffer, &BattlePassOfferWatch::OnBuyOffer); }
    void OnEnable() override { RunWhileActive(EndPassWithOffer(), Segment::Real); }

    void OnBuyOffer(OfferType type) {
        if (type == OfferType::BattlePass) On::BuyPremium.Post();
    }

    Routine EndPassWithOffer() {
        while (true) {
            const bool hasOffer = Save::Offer.UnlockedOffers().contains(OfferType::BattlePass);
            if (hasOffer) Save::BattlePassVaruziv.CheckLife();  // ends the pass if the offer has ended
            co_await Seconds(1);
        }
    }
};
COMPONENT(BattlePassOfferWatch);
}  // namespace
