#include "ui/menu/UIEnergyItemDisplay.h"

#include "engine/Format.h"
#include "framework/UnbiasedTime.h"
#include "panels/UISceneLoader.h"
#include "save/Tuning.h"

void UIEnergyItemDisplay::OnWake() { Listen(On::ChangeCurrency, &UIEnergyItemDisplay::OnChangeCurrency); }

void UIEnergyItemDisplay::OnEnergyClicked() { UISceneLoader::S().LoadUI(UISceneLoader::EnergyPopupShopUI); }

// Reckons from the time that is stored, so that it does not matter how long nobody was looking.
Routine UIEnergyItemDisplay::Count() {
    for (;; co_await Seconds(1)) {
        Save::User.CalculateEnergyOffline();
        OnChangeCurrency(CurrencyType::Energy);
    }
}

void UIEnergyItemDisplay::OnChangeCurrency(CurrencyType type) {
    if (type != CurrencyType::Energy) return;
    uint64_t held = Save::User.Currency[type], full = Save::User.GetPlusEnergyMonthCard();
    energyText->Set(Format("{0}/{1}", held, full));
    timeCooldownText->Owner().SetActive(held < full);
    double waited = (UnbiasedTime::UtcNow() - Save::User.LastCooldownEnergyTime).TotalSeconds();
    int left = std::max(0, Tuning().EnergySystem_CooldownAddEnergyInSeconds - int(waited));
    timeCooldownText->Set(Format("{0:00}:{1:00}", left / 60, left % 60));
}

COMPONENT(UIEnergyItemDisplay)
