#include "panels/rewards/Rewards.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "ui/menu/UITopUp.h"

namespace {
// Returns the amount of energy from which the player can no longer buy more.
uint64_t GetPurchaseLimit() {
    constexpr uint64_t baseLimit = 20, normalCardBonus = 10, premiumCardBonus = 20;
    uint64_t limit = baseLimit;
    if (Save::NewVipMember.IsBoughtNormal) limit += normalCardBonus;
    if (Save::NewVipMember.IsBoughtPremium) limit += premiumCardBonus;
    return limit;
}

class UIBuyEnergyPopup : public UITopUp {
    void OnWake() override {
        UITopUp::OnWake();
        auto makeReward = [](int amount) { return CurrencyData{CurrencyType::Energy, uint64_t(amount)}; };
        auto isFull = [makeReward](int amount) {
            return Save::User.HasCurrency(CurrencyType::Energy, GetPurchaseLimit()) ||
                   !Save::User.CanReceiveFullAmount(makeReward(amount));
        };
        static const TopUp energy{
            .Limits = Save::BonusEnergy,
            .Prices = Base::BonusEnergy,
            .IsFull = isFull,
            .Grant = [makeReward](int amount) { Rewards::GrantAndShow({makeReward(amount)}, ""); },
            .SpentToast = "EnergyPopup/Full daily left buy",
            .FullToast = "EnergyPopup/Full energy"};
        offer = &energy;
        picture = "Icon/Energy";
    }
};
COMPONENT(UIBuyEnergyPopup, UITopUp)
}  // namespace
