#include "save/store/Sale.h"

#include "save/events/Turns.h"

bool IsOnSale(OfferType type) {
    bool isOff = type == OfferType::BattlePass && !Turns::Current(GameEvent::BattlePass);
    return Save::Offer.Dictionary.contains(type) && !Save::Offer.IsSoldOut(type) && !isOff;
}
