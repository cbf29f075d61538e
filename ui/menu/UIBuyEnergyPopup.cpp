#include "panels/rewards/Rewards.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "ui/menu/UITopUp.h"

namespace {
// Who has so much already may not buy more.
uint64_t MostToBuy() {
    uint64_t most = 20;
    if (Save::NewVipMember.IsBoughtNormal) most += 10;
    if (Save::NewVipMember.IsBoughtPremium) most += 20;
    return most;
}

// Where energy can be had at once.
class UIBuyEnergyPopup : public UITopUp {
    void OnWake() override {
        UITopUp::OnWake();
        auto pack = [](int amount) { return CurrencyData{CurrencyType::Energy, uint64_t(amount)}; };
        auto isFull = [pack](int amount) {
            return Save::User.HasCurrency(CurrencyType::Energy, MostToBuy()) || !Save::User.CanReceiveAll(pack(amount));
        };
        static const TopUp energy{.Limits = Save::BonusEnergy,
                                  .Prices = Base::BonusEnergy,
                                  .IsFull = isFull,
                                  .Grant = [pack](int amount) { Rewards::Grant({pack(amount)}, ""); },
                                  .SpentToast = "EnergyPopup/Full daily left buy",
                                  .FullToast = "EnergyPopup/Full energy"};
        offer = &energy;
        picture = "Icon/Energy";
    }
};
COMPONENT(UIBuyEnergyPopup, UITopUp)
}  // namespace
