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
    RunWhileActive(RunCountdown(), Segment::Real);
}

void UIEnergyItemDisplay::OnEnergyClicked() {
    Log("Show Energy Popup");
    OpenPanel(UISceneLoader::EnergyPopupShopUI);
}

std::string UIEnergyItemDisplay::FormatAmount(uint64_t amount) const {
    return Format("{0}/{1}", amount, Save::User.GetPlusEnergyMonthCard());
}

// Updates the energy and the countdown every second. The energy is calculated from a stored time, so that it also
// regenerates while this counter is hidden.
Routine UIEnergyItemDisplay::RunCountdown() {
    while (true) {
        Save::User.CalculateEnergyOffline();
        AnimateToCurrentAmount();
        ShowTimeUntilNextEnergy();
        co_await Seconds(1);
    }
}

void UIEnergyItemDisplay::ShowTimeUntilNextEnergy() {
    const int elapsedSeconds = int((UnbiasedTime::UtcNow() - Save::User.LastCooldownEnergyTime).TotalSeconds());
    const int remainingSeconds = std::max(0, Tuning().EnergySystem_CooldownAddEnergyInSeconds - elapsedSeconds);
    const bool isEnergyFull = Save::User.HasCurrency(CurrencyType::Energy, Save::User.GetPlusEnergyMonthCard());
    timeCooldownText->SetText(MathHelper::FormatMinutesAndSeconds(remainingSeconds));
    timeCooldownText->Owner().SetActive(!isEnergyFull);
}

COMPONENT(UIEnergyItemDisplay, CurrencyBar);
