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
    int Buy = 0;            // number of purchases since the last reset; code uses PurchaseCount()
    DateTime LastOpenTime;  // end of the sale, despite its name; code uses SaleEnd()
    bool UnLock = false;    // code uses IsUnlocked()
    bool Forever = false;   // whether the sale never ends
    FIELDS(Type, Buy, LastOpenTime, UnLock, Forever)

    int PurchaseCount() const { return Buy; }
    DateTime SaleEnd() const { return LastOpenTime; }
    bool IsUnlocked() const { return UnLock; }
    bool IsOnSale() const;
    bool IsRunTime() const { return IsOnSale(); }
    // Returns the time until the sale ends, or 0 if it has already ended.
    TimeSpan GetTimeLeft() const;
    bool IsOwn() const { return Buy > 0; }
    // Returns how long the sale lasts. Returns nullopt if it never ends.
    std::optional<TimeSpan> GetSaleDuration() const;
    void StartSale();
    void Open() { StartSale(); }
    // Resets the purchases and starts a new sale.
    void Reset();
    void CountPurchase() { Buy++; }
    // Reduces how often the player can still buy this offer, because they have bought another one.
    void LosePurchases(int count) { Buy += count; }
    void BuySuccess() { CountPurchase(); }
};

class OffersSave : public BaseDataSave {
public:
    std::map<OfferType, OfferSave> Dictionary;
    FIELDS(Dictionary)

    std::map<OfferType, OfferSave>& UnlockedOffers() { return Dictionary; }
    const std::map<OfferType, OfferSave>& UnlockedOffers() const { return Dictionary; }

    // Returns an offer, and unlocks it if necessary.
    OfferSave& Unlock(OfferType type);
    OfferSave& Open(OfferType typeToUnlock) { return Unlock(typeToUnlock); }
    // Unlocks all offers whose conditions are met, for example a completed zone.
    void UnlockAvailableOffers();
    void CheckOpen() { UnlockAvailableOffers(); }
    bool WasBought(OfferType type) const;
    bool CheckOfferIsOwn(OfferType type) const { return WasBought(type); }
    // Whether the player has reached the purchase limit of the offer, or already owns a hero or pet that it contains.
    bool IsSoldOut(OfferType type) const;
    // Counts a purchase, and unlocks the offer if necessary. Purchases of Starter and Vip also count towards the limit
    // of Supreme.
    void RecordPurchase(OfferType type);
    std::vector<StoredTimeReference> GetTimesToCorrect() override;
    void BringUpToDate() override;
};

namespace Save {
extern OffersSave Offer;
}
