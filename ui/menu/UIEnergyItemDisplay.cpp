#include "ui/menu/UIEnergyItemDisplay.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "panels/UISceneLoader.h"
#include "save/Tuning.h"
#include "save/player/User.h"

void UIEnergyItemDisplay::OnEnable() {
    CurrencyBar::OnEnable();
    RunWhileActive(CountDown(), Segment::Real);
}

void UIEnergyItemDisplay::OnEnergyClicked() {
    Log("Show Energy Popup");
    UISceneLoader::S().LoadUI(UISceneLoader::EnergyPopupShopUI);
}

std::string UIEnergyItemDisplay::FormatAmount(uint64_t amount) const {
    return Format("{0}/{1}", amount, Save::User.GetPlusEnergyMonthCard());
}

// Reckons from the time that is stored, so that it does not matter how long nobody was looking.
Routine UIEnergyItemDisplay::CountDown() {
    for (;; co_await Seconds(1)) {
        Save::User.CalculateEnergyOffline();
        CountToCurrentAmount();
        double waited = (UnbiasedTime::UtcNow() - Save::User.LastCooldownEnergyTime).TotalSeconds();
        int left = std::max(0, Tuning().EnergySystem_CooldownAddEnergyInSeconds - int(waited));
        timeCooldownText->SetText(MathHelper::ShowMinutesAndSeconds(left));
        bool isFull = Save::User.HasCurrency(CurrencyType::Energy, Save::User.GetPlusEnergyMonthCard());
        timeCooldownText->Owner().SetActive(!isFull);
    }
}

COMPONENT(UIEnergyItemDisplay, CurrencyBar)
