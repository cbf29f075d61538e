#pragma once
#include "engine/base/DateTime.h"
#include "save/events/EventPeriods.h"
#include "save/quests/DailyMissions.h"

// What Halloween, Christmas and the daily boss have in common: a pass whose every step asks for as much more of what
// the event counts, missions that begin anew each day, and packages. Each record lists these members as it stores them.
template <GameEvent Event, NamedEnum Kind, auto& Missions>
class EventPass : public BaseDataSave {
public:
    int CanGet = -1;  // the step reached, from 0
    int ReceivedFree = -1;
    int ReceivedPremium = -1;
    float Progress = 0;  // as the pass's screen last showed it, with Level
    int Level = 0;
    bool BoughtPremium = false;
    std::map<int, int> ExchangeCount;  // purchases of each package
    std::map<Kind, int> Mission;       // what has been counted today
    std::vector<bool> State;           // claimed missions
    DateTime EndTime;

    // False: it was his.
    bool BuyPremium() { return !std::exchange(BoughtPremium, true); }
    void BuyExchange(int id) { ExchangeCount[id]++; }
    int GetExchange(int id) const { return GetAmount(ExchangeCount, id); }
    void StackMission(Kind type, int value) { Mission[type] += value; }
    void AcceptMission(int mission) { State.at(mission) = true; }
    // Claims for him what he has finished today, if he could do so himself.
    void GrantUnclaimed() {
        if (EventPeriods::IsOpenToPlayer(Event)) GetTodaysMissions().GrantUnclaimed();
    }

protected:
    // The step that so much has reached, or -1.
    static int GetReachedStep(int counted, int milestone, int steps) {
        return milestone > 0 ? std::min(counted / milestone, steps) - 1 : -1;
    }
    DailyMissions<Kind> GetTodaysMissions() { return {Missions, Mission, State}; }
    // Package 0 can be had again each day.
    void StartDay() {
        if (ExchangeCount.contains(0)) ExchangeCount[0] = 0;
        GetTodaysMissions().Clear();
    }
    void ClearPass() {
        CanGet = ReceivedFree = ReceivedPremium = -1;
        Progress = 0;
        Level = 0;
        BoughtPremium = false;
        ExchangeCount.clear();
        GetTodaysMissions().Clear();
    }
};
