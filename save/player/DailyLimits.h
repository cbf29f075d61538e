#pragma once
#include "content/store/Tickets.h"
#include "save/Record.h"

struct DailyLeftSave {
    int DailyLeft = 0;
    FIELDS(DailyLeft)
};

// Base class for daily limits. Counts how often the player can still claim something today, separately for diamonds and
// for ads.
class DailyLimitSave : public BaseDataSave {
public:
    std::map<BuyEnergyType, DailyLeftSave> Dictionary;
    FIELDS(Dictionary)

    int GetRemainingClaims(BuyEnergyType paymentMethod) const;
    // Uses one of today's claims. Returns false if none is left.
    bool UseDailyClaim(BuyEnergyType paymentMethod);
    void BringUpToDate() override;
    void OnDailyReset() override;

protected:
    // Returns the number of claims per day.
    virtual int GetDailyLimit(BuyEnergyType paymentMethod) const = 0;
};

// Daily limits for diamonds and coins that the player receives for watching ads.
struct DailyGemCollectionSave : DailyLimitSave {
    int GetDailyLimit(BuyEnergyType paymentMethod) const override;
};
struct DailyCoinCollectionSave : DailyLimitSave {
    int GetDailyLimit(BuyEnergyType paymentMethod) const override;
};
// Daily limit for doubling the idle reward.
struct QuickClaimDoubleCollectionSave : DailyLimitSave {
    int GetDailyLimit(BuyEnergyType paymentMethod) const override;
};

// Daily limit that is defined by a price table.
template <auto& Prices>
struct PricedLimitSave : DailyLimitSave {
    int GetDailyLimit(BuyEnergyType paymentMethod) const override {
        auto* price = Prices.Find(paymentMethod);
        return price ? price->DailyLeft : 0;
    }
};
struct BonusEnergyCollectionSave : PricedLimitSave<Base::BonusEnergy> {};

namespace Save {
extern BonusEnergyCollectionSave BonusEnergy;
extern DailyGemCollectionSave DailyGem;
extern DailyCoinCollectionSave DailyCoin;
extern QuickClaimDoubleCollectionSave QuickClaimDouble;
}  // namespace Save
