#pragma once
#include "panels/UIView.h"

// Says that there is no connection, until there is one again.
class UIConnectFaild : public UIView {
public:
    ACTIONS(Hide, TryAgain)

    void OnShow() { Show(); }
    // Begins the game anew if the device has found a way into the internet.
    void TryAgain();
};
