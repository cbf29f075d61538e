#pragma once
#include "engine/base/DateTime.h"
#include "save/events/EventPeriods.h"
#include "save/quests/DailyMissions.h"

// Base class for the records of Halloween, Christmas and the daily boss. These events have a pass with steps of equal
// size, daily missions, and packages. Derived classes must add these members to their own FIELDS.
template <GameEvent Event, NamedEnum Kind, auto& Missions>
class EventPass : public BaseDataSave {
public:
    // Indices of steps of the pass; -1 = none. `CanGet` is the last step that the player has reached. `ReceivedFree`
    // and `ReceivedPremium` are the last steps whose rewards the player has claimed.
    int CanGet = -1;
    int ReceivedFree = -1;
    int ReceivedPremium = -1;
    // `Progress` and `Level` are the state of the progress bar when the player last saw it.
    float Progress = 0;
    int Level = 0;
    bool BoughtPremium = false;
    std::map<int, int> ExchangeCount;  // number of purchases by package
    std::map<Kind, int> Mission;       // today's progress by kind of mission
    std::vector<bool> State;           // whether each mission was claimed today
    DateTime EndTime;

    // Unlocks the premium rewards. Returns false if they were already unlocked.
    bool BuyPremium() { return !std::exchange(BoughtPremium, true); }
    void BuyExchange(int packageId) { ExchangeCount[packageId]++; }
    int GetExchange(int packageId) const { return GetValueOrDefault(ExchangeCount, packageId); }
    void StackMission(Kind missionType, int progressToAdd) { Mission[missionType] += progressToAdd; }
    void AcceptMission(int missionIndex) { State.at(missionIndex) = true; }
    // Grants the unclaimed rewards of today's missions, if the event is open to the player.
    void GrantUnclaimedMissionRewards() {
        if (EventPeriods::IsEventOpenToPlayer(Event)) GetDailyMissions().GrantUnclaimedRewards();
    }

protected:
    // Returns the last step that the player has reached. Each of the `stepCount` steps requires another `tokensPerStep`
    // tokens.
    static int GetReachedStep(int collectedTokens, int tokensPerStep, int stepCount) {
        return tokensPerStep > 0 ? std::min(collectedTokens / tokensPerStep, stepCount) - 1 : -1;
    }
    // Sets `CanGet` to the result of GetReachedStep(). Returns the number of new steps.
    int UpdateReachedStep(int collectedTokens, int tokensPerStep, int stepCount) {
        const int previousStep = CanGet;
        CanGet = GetReachedStep(collectedTokens, tokensPerStep, stepCount);
        return std::max(CanGet - previousStep, 0);
    }
    DailyMissions<Kind> GetDailyMissions() { return {Missions, Mission, State}; }
    // Resets the daily missions and the daily free package, which has the ID 0.
    void ResetDailyProgress() {
        if (ExchangeCount.contains(0)) ExchangeCount[0] = 0;
        GetDailyMissions().ResetMissions();
    }
    void ResetPassProgress() {
        CanGet = ReceivedFree = ReceivedPremium = -1;
        Progress = 0;
        Level = 0;
        BoughtPremium = false;
        ExchangeCount.clear();
        GetDailyMissions().ResetMissions();
    }
};
