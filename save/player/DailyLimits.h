#pragma once
#include "content/store/Tickets.h"
#include "save/Record.h"

struct DailyLeftSave {
    int DailyLeft = 0;
    FIELDS(DailyLeft)
};

// Base class for daily limits. Counts how often the player can still get something today, for diamonds and for ads.
class DailyLimitSave : public BaseDataSave {
public:
    std::map<BuyEnergyType, DailyLeftSave> Dictionary;
    FIELDS(Dictionary)

    int GetRemaining(BuyEnergyType type) const;
    // Uses up one of today's claims. Returns false if none is left.
    bool UseOne(BuyEnergyType type);
    void Fix() override;
    void NextDay() override;

protected:
    // Returns how often the player can claim it per day.
    virtual int GetDailyLimit(BuyEnergyType type) const = 0;
};

// Diamonds and coins for watching ads.
struct DailyGemCollectionSave : DailyLimitSave {
    int GetDailyLimit(BuyEnergyType type) const override;
};
struct DailyCoinCollectionSave : DailyLimitSave {
    int GetDailyLimit(BuyEnergyType type) const override;
};
// Doubling the idle reward.
struct QuickClaimDoubleCollectionSave : DailyLimitSave {
    int GetDailyLimit(BuyEnergyType type) const override;
};

// A daily limit that a price table defines.
template <auto& Prices>
struct PricedLimitSave : DailyLimitSave {
    int GetDailyLimit(BuyEnergyType type) const override {
        auto* price = Prices.Find(type);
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
