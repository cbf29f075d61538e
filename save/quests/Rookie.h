#pragma once
#include "content/quests/Rookie.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(TrackingRookie, 111)

// A mission as it stands on one day, in the numbers that the player reads.
struct RookieStep {
    const RookieMissionEntity* Mission = nullptr;
    int64_t Value = 0, Target = 1;
    int Level = 0;  // that so many pieces of gear must reach, if that is the mission
    bool IsReceived = false;

    bool CanClaim() const { return !IsReceived && Value >= Target; }
};

// The missions of a player's first nine days. They open with the first won zone, once.
class RookieSave : public BaseDataSave {
public:
    std::map<RookieMissionType, int64_t> Mission;            // what has been counted, but for UpgradeEquipment
    std::map<int64_t, int> Equipment;                        // how many pieces of gear have reached a level
    std::map<RookieMissionType, std::vector<int>> Received;  // the days whose step was claimed
    std::vector<int> Rewarded;                               // rewards taken for points
    int Point = 0;
    bool IsOpen = false;
    DateTime lastTime;  // the end
    DateTime openTime;
    int Day = 0;  // whole days since the beginning, at the last look
    bool isCheckin = false;
    FIELDS(Mission, Equipment, Received, Rewarded, Point, IsOpen, lastTime, openTime, Day, isCheckin)

    bool IsActive() const;
    // As a text; none if its time has run out, though no server has confirmed that.
    std::string GetTimeLeft() const;
    // Counts something that the player did. For UpgradeEquipment the value is the level that a piece has reached.
    void Tracking(RookieMissionType type, int64_t value);
    // Begins the event if it has not begun and the first zone is won.
    void CheckOpen();
    // Begins it now.
    void Open();
    // What the menu does each time it opens: begins the event if it is due, and counts today's visit and the zones.
    void CountVisit();
    // Whether another day has come since the last look.
    bool CheckDay();
    // The missions of that day, in the order of their table.
    std::vector<RookieStep> GetMissionsOfDay(int day) const;
    // That day has come, and the reward of one of its missions is due.
    bool HasReward(int day) const;
    // Its points are reached, and it was not taken.
    bool CanClaimMilestone(const RookieRewardEntity& milestone) const;
    // Notes a claimed step and adds its points.
    void Receive(const RookieMissionEntity& mission, int day);
    void Reward(int id);
    void NextDay() override;
    std::vector<StoredTime> GetStoredTimes() override;
    void Fix() override;

private:
    // Counts the pieces of gear for each level that a mission asks for, also for those that came with an update.
    void CountEquipmentLevels();
};

namespace Save {
extern RookieSave Rookie;
}
