#pragma once
#include "save/events/EventPeriods.h"
#include "save/quests/BattlePass.h"
#include "ui/events/spec/EventTimeWindow.h"
#include "ui/events/spec/RewardTrack.h"

// Describes a pass whose steps require kills: the battle pass or the hero pass. Contains references to the player's
// records, so do not keep it after the screen has closed.
struct KillPassSpec {
    GameEvent Event;
    BattlePassProgress& Record;
    EventTimeWindow Window;
    RewardTrack Track;
    // Additional rewards for buying the premium rewards. The offer is worth `ValueFactor` times its price.
    const std::vector<LootData>& Reward;
    int ValueFactor = 0;

    static KillPassSpec Create(GameEvent passEvent);
};
