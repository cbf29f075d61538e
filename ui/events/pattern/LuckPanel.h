#pragma once
#include "ui/events/pattern/EventPanel.h"

// The panel of a game of chance, such as bingo. It opens only while its event is active. While it is open, the menu's
// music is stopped.
class LuckPanel : public EventPanel {
public:
    // Whether to delay the end of the event period while the panel is open and the player has tickets left.
    bool spendsLeftovers = false;
    FIELDS_AFTER(EventPanel, spendsLeftovers)

    bool ShouldPostponeEventPeriodEnd() const override;
    void Show() override;
    void Hide() override;
};
