#pragma once
#include "app/balance/TypicalHero.h"

// A player who never pays, and repeats each zone until the hero is strong enough to win it.
struct FreePlayer {
    TypicalHero Hero = TypicalHero::CreateWithStarterGear();
    int WonZoneCount = 0;

    // Plays the next zone if the hero can win it, and otherwise loses there for a part of the rewards.
    void PlayNextRun();
};
