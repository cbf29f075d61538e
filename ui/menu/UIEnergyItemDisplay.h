#pragma once
#include "panels/rewards/CurrencyBar.h"

// How much energy there is, and when more comes back by itself. A tap leads to where it can be bought.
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
    Routine CountDown();
};
