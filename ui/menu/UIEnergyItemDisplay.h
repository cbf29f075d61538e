#pragma once
#include "panels/rewards/CurrencyBar.h"

// Shows the player's energy and the time until the next point of energy regenerates. A tap opens the pop-up that sells
// energy.
class UIEnergyItemDisplay : public CurrencyBar {
public:
    Text* timeCooldownText = nullptr;
    FIELDS_AFTER(CurrencyBar, timeCooldownText)
    ACTIONS(OnEnergyClicked)

    void OnEnergyClicked();

protected:
    std::string FormatAmount(uint64_t amount) const override;
    void OnEnable() override;

private:
    Routine RunCountdown();
    void ShowTimeUntilNextEnergy();
};
