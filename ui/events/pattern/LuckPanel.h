#pragma once
#include "ui/events/pattern/EventPanel.h"

// The panel of a game of luck. It opens only while its event is on, and the menu's music makes way for its sounds.
class LuckPanel : public EventPanel {
public:
    bool spendsLeftovers = false;  // whoever has tickets left when it ends may use them up, while he stays here
    FIELDS_AFTER(EventPanel, spendsLeftovers)

    bool ShouldDelayEnd() const override;
    void Show() override;
    void Hide() override;
};
