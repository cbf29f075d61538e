#pragma once
#include "content/store/Offer.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(ResetOffer, 59, OfferType)

// An offer that was unlocked for the player.
class OfferSave {
public:
    OfferType Type = OfferType::None;
    int Buy = 0;            // purchases since the last reset, see OffersSave::CountPurchase()
    DateTime LastOpenTime;  // when the sale ends, despite its name
    bool UnLock = false;
    bool Forever = false;
    FIELDS(Type, Buy, LastOpenTime, UnLock, Forever)

    bool IsRunTime() const;
    // Returns the time until the sale ends, or 0 if it has ended.
    TimeSpan GetTimeLeft() const;
    bool IsOwn() const { return Buy > 0; }
    // Returns how long the sale lasts.
    TimeSpan GetSaleDuration() const;
    // Starts the sale.
    void Open();
    // Resets the purchases and starts a new sale.
    void Reset();
    void BuySuccess() { Buy++; }
};

class OffersSave : public BaseDataSave {
public:
    std::map<OfferType, OfferSave> Dictionary;
    FIELDS(Dictionary)

    // Returns an offer. Unlocks it if necessary.
    OfferSave& Open(OfferType type);
    // Unlocks all offers for which the player has completed the required zone.
    void CheckOpen();
    bool CheckOfferIsOwn(OfferType type) const;
    // Whether the offer's limit is reached, or it contains a hero or pet that the player cannot use.
    bool IsSoldOut(OfferType type) const;
    // Counts a purchase, and unlocks the offer if necessary. Starter and Vip packs also count towards the limit of
    // Supreme.
    void CountPurchase(OfferType type);
    std::vector<StoredTime> GetStoredTimes() override;
    void Fix() override;
};

namespace Save {
extern OffersSave Offer;
}
