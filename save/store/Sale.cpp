#include "save/store/Sale.h"

#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/events/EventPeriods.h"

using enum OfferType;

std::optional<OfferType> FindPartnerPack(OfferType pack) {
    static const std::map<OfferType, OfferType> partners = {
        {Key1, Key2}, {Key2, Key1}, {RedDragon, BlueDragon}, {BlueDragon, RedDragon}};
    auto* partner = FindValue(partners, pack);
    return partner ? std::optional(*partner) : std::nullopt;
}

bool IsOnSale(OfferType type) {
    auto* offer = FindValue(Save::Offer.Dictionary, type);
    if (!offer || Save::Offer.IsSoldOut(type)) return false;
    if (type == BattlePass && EventPeriods::GetOpen(GameEvent::BattlePass).End <= UnbiasedTime::UtcNow()) return false;
    return FindPartnerPack(type) || offer->IsRunTime();
}
