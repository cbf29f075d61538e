#pragma once
#include "content/store/Tickets.h"
#include "save/Record.h"

struct DailyLeftSave {
    int DailyLeft = 0;
    FIELDS(DailyLeft)
};

// How often something can still be had today, for diamonds and for ads.
class DailyLimitSave : public BaseDataSave {
public:
    std::map<BuyEnergyType, DailyLeftSave> Dictionary;
    FIELDS(Dictionary)

    int GetRemaining(BuyEnergyType type) const;
    // Takes one of them. False: there is none left today.
    bool UseOne(BuyEnergyType type);
    void Fix() override;
    void NextDay() override;

protected:
    // How often a day.
    virtual int GetDailyLimit(BuyEnergyType type) const = 0;
};

// Diamonds and coins for watching an ad.
struct DailyGemCollectionSave : DailyLimitSave {
    int GetDailyLimit(BuyEnergyType type) const override;
};
struct DailyCoinCollectionSave : DailyLimitSave {
    int GetDailyLimit(BuyEnergyType type) const override;
};
// The idle reward twice.
struct QuickClaimDoubleCollectionSave : DailyLimitSave {
    int GetDailyLimit(BuyEnergyType type) const override;
};

// As often as a table of prices says.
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
