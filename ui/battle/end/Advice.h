#pragma once
#include "ui/menu/Destination.h"

struct RunResult;

// A hint about how to make the hero stronger.
struct Advice {
    std::string Picture, Text;
    bool IsForNextBattle = false;          // whether the player can follow the advice only during a battle
    MenuScreen Screen = MenuScreen::None;  // where the player can follow the advice; None = there is no button

    // Returns what would help the player most after a defeat.
    static Advice Choose(const RunResult& result);
};
