#include "save/store/Sale.h"

#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/events/EventPeriods.h"

using enum OfferType;

std::optional<OfferType> FindPairedOffer(OfferType offerType) {
    static const std::map<OfferType, OfferType> partners = {
        {Key1, Key2}, {Key2, Key1}, {RedDragon, BlueDragon}, {BlueDragon, RedDragon}};
    auto* partner = FindValue(partners, offerType);
    return partner ? std::optional(*partner) : std::nullopt;
}

bool IsOfferAvailable(OfferType offerType) {
    const OfferSave* unlockedOffer = FindValue(Save::Offer.Dictionary, offerType);
    if (!unlockedOffer || Save::Offer.IsSoldOut(offerType)) return false;
    if (offerType == BattlePass) {
        const DateTime passEnd = EventPeriods::GetOpenPeriod(GameEvent::BattlePass).End;
        if (UnbiasedTime::UtcNow() >= passEnd) return false;
    }
    return FindPairedOffer(offerType) || unlockedOffer->IsRunTime();
}
