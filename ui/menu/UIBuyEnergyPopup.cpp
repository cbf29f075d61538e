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

// Whether the player has no room for `amount` more energy.
bool IsEnergyFull(int amount) {
    return Save::User.HasCurrency(CurrencyType::Energy, GetPurchaseLimit()) ||
           !Save::User.CanReceiveFullAmount({CurrencyType::Energy, uint64_t(amount)});
}

void GrantEnergy(int amount) { Rewards::GrantAndShow({CurrencyData{CurrencyType::Energy, uint64_t(amount)}}); }

class UIBuyEnergyPopup : public UITopUp {
    void OnWake() override {
        UITopUp::OnWake();
        static const TopUp energyOffer{.Limits = Save::BonusEnergy,
                                       .Prices = Base::BonusEnergy,
                                       .IsFull = IsEnergyFull,
                                       .Grant = GrantEnergy,
                                       .SpentToast = "EnergyPopup/Full daily left buy",
                                       .FullToast = "EnergyPopup/Full energy"};
        offer = &energyOffer;
        picture = "Icon/Energy";
    }
};
COMPONENT(UIBuyEnergyPopup, UITopUp);
}  // namespace
