#include "panels/rewards/Rewards.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "ui/menu/UITopUp.h"

namespace {
// Returns the amount of energy at which the player can no longer buy more energy.
uint64_t GetPurchaseLimit() {
    constexpr uint64_t baseLimit = 20, normalCardBonus = 10, premiumCardBonus = 20;
    uint64_t limit = baseLimit;
    if (Save::NewVipMember.IsBoughtNormal) limit += normalCardBonus;
    if (Save::NewVipMember.IsBoughtPremium) limit += premiumCardBonus;
    return limit;
}

// Whether the player cannot buy `amount` more energy, because it would exceed a limit.
bool IsEnergyFull(int amount) {
    return Save::User.HasCurrency(CurrencyType::Energy, GetPurchaseLimit()) ||
           !Save::User.CanReceiveFullAmount({CurrencyType::Energy, uint64_t(amount)});
}

void GrantEnergy(int amount) { Rewards::GrantAndShow({CurrencyData{CurrencyType::Energy, uint64_t(amount)}}); }

const TopUp energyOffer{.Limits = &Save::BonusEnergy,
                        .Prices = &Base::BonusEnergy,
                        .IsFull = IsEnergyFull,
                        .Grant = GrantEnergy,
                        .SpentToast = "EnergyPopup/Full daily left buy",
                        .FullToast = "EnergyPopup/Full energy"};

class UIBuyEnergyPopup : public UITopUp {
    void OnWake() override {
        UITopUp::OnWake();
        offer = &energyOffer;
        picture = "Icon/Energy";
    }
};
COMPONENT(UIBuyEnergyPopup, UITopUp);
}  // namespace
