#pragma once
#include "content/store/Offer.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(ResetOffer, 59, OfferType)

// An offer that the player has been made.
class OfferSave {
public:
    OfferType Type = OfferType::None;
    int Buy = 0;            // purchases since it was last opened, see CountPurchase
    DateTime LastOpenTime;  // the end of its sale
    bool UnLock = false;
    bool Forever = false;
    FIELDS(Type, Buy, LastOpenTime, UnLock, Forever)

    bool IsRunTime() const;
    // Until its sale ends; nothing after that.
    TimeSpan GetTimeLeft() const;
    bool IsOwn() const { return Buy > 0; }
    // How long its sale lasts.
    TimeSpan GetSaleDuration() const;
    // Starts its sale.
    void Open();
    // Sells it anew.
    void Reset();
    void BuySuccess() { Buy++; }
};

class OffersSave : public BaseDataSave {
public:
    std::map<OfferType, OfferSave> Dictionary;
    FIELDS(Dictionary)

    // The offer, made now if it never was.
    OfferSave& Open(OfferType type);
    // Makes every offer that the won zones have earned.
    void CheckOpen();
    bool CheckOfferIsOwn(OfferType type) const;
    // Paying for it would bring too little: its limit is reached, or he has no use for its hero or pet.
    bool IsSoldOut(OfferType type) const;
    // Counts a purchase, also of an offer that was never made. The two packs for starters lead on to Supreme.
    void CountPurchase(OfferType type);
    std::vector<StoredTime> GetStoredTimes() override;
    void Fix() override;
};

namespace Save {
extern OffersSave Offer;
}
