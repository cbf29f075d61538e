#pragma once
#include "engine/screen/Text.h"
#include "save/quests/Rookie.h"
#include "ui/menu/Destination.h"

// A mission on the rookie board, with the points that it earns.
class UIRookieItem : public Component {
public:
    Text* txtPoint = nullptr;
    FIELDS(txtPoint)

    void Set(const RookieMissionProgress& progress, int day);

    // Returns the screen where the player can work on the mission, or MenuScreen::None.
    static MenuScreen GetDestination(RookieMissionType type);
};
