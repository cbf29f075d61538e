// Converts monthly cards from the first versions of the game.
#include "framework/LocalTime.h"
#include "save/player/General.h"
#include "save/player/MonthlyCards.h"

// These versions stored only the end of the card, and whether the last gift was claimed.
void NewVipMemberSave::CardReference::ConvertOldFormat() {
    const bool isOldFormat = Purchases.empty() && End != DateTime();
    if (!isOldFormat) return;
    const DateTime cardStart = End - MembershipPurchase::Length;
    Purchases.push_back({.PaidAt = cardStart});
    // The gift was claimed on the day of the last daily reset, so the next one is due at the end of that day.
    const DateTime lastDailyReset = Save::General.LastTimeOut;
    const bool wasGiftClaimed = GiftStatus == GiftClaimed;
    if (wasGiftClaimed) Gift.SetDueTime(cardStart, GetNextLocalMidnight(lastDailyReset));
}
