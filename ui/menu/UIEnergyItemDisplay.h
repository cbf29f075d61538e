#pragma once
#include "engine/screen/Text.h"
#include "save/player/User.h"

// How much energy there is, and when more comes back by itself. A tap leads to where it can be bought.
class UIEnergyItemDisplay : public Component {
public:
    Text *energyText = nullptr, *timeCooldownText = nullptr;
    FIELDS(energyText, timeCooldownText)
    ACTIONS(OnEnergyClicked)

    void OnEnergyClicked();

protected:
    void OnWake() override;
    void OnEnable() override { RunWhileLive(Count(), Segment::Real); }

private:
    Routine Count();
    void OnChangeCurrency(CurrencyType type);
};
