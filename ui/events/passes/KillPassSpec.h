#pragma once
#include "save/events/EventPeriods.h"
#include "save/quests/BattlePass.h"
#include "ui/events/spec/EventWindow.h"
#include "ui/events/spec/RewardTrack.h"

// All that tells one pass for kills from the other: the main one, and that of a single hero. It points into the
// player's records: keep it no longer than a screen is open.
struct KillPassSpec {
    GameEvent Event;
    KillPass& Record;
    EventWindow Window;
    RewardTrack Track;
    // What its offer brings beside the premium side, and how many times its price all that is worth.
    const std::vector<LootData>& Reward;
    int XValue = 0;

    static KillPassSpec Create(GameEvent pass);
};
