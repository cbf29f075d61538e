#pragma once
#include "content/quests/Rookie.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(TrackingRookie, 111)

// The state of a mission on a given day, with the numbers that the player sees.
struct RookieStep {
    const RookieMissionEntity* Mission = nullptr;
    int64_t Value = 0, Target = 1;
    int Level = 0;  // for upgrade missions: the level that the pieces of gear must reach
    bool IsReceived = false;

    bool CanClaim() const { return !IsReceived && Value >= Target; }
};

// The rookie event: missions for a player's first nine days. It starts once, after the first completed zone.
class RookieSave : public BaseDataSave {
public:
    std::map<RookieMissionType, int64_t> Mission;  // current counts, except for UpgradeEquipment
    // Number of pieces of gear that have reached a level, by level.
    std::map<int64_t, int> Equipment;
    std::map<RookieMissionType, std::vector<int>> Received;  // days whose mission was claimed
    std::vector<int> Rewarded;                               // IDs of claimed milestones
    int Point = 0;
    bool IsOpen = false;
    DateTime lastTime;  // end of the event
    DateTime openTime;
    int Day = 0;  // days since the event started, as of the last CheckDay()
    bool isCheckin = false;
    FIELDS(Mission, Equipment, Received, Rewarded, Point, IsOpen, lastTime, openTime, Day, isCheckin)

    bool IsActive() const;
    // Returns the time left as text. Returns an empty text if it seems to be over, even if no time server has confirmed
    // this.
    std::string GetTimeLeft() const;
    // Counts a player action. For UpgradeEquipment, `value` is the level that a piece of gear has reached.
    void Tracking(RookieMissionType type, int64_t value);
    // Starts the event if it has not started yet and the first zone is completed.
    void CheckOpen();
    // Starts the event.
    void Open();
    // Called whenever the menu opens. Starts the event if it is due, and counts today's visit and the completed zones.
    void CountVisit();
    // Updates the current day. Returns true if it has changed.
    bool CheckDay();
    // Returns the missions of a day in the order of the table.
    std::vector<RookieStep> GetMissionsOfDay(int day) const;
    // Whether the day has come and one of its missions has an unclaimed reward.
    bool HasReward(int day) const;
    // Whether the player has enough points for the milestone and has not claimed it.
    bool CanClaimMilestone(const RookieRewardEntity& milestone) const;
    // Marks a mission as claimed and adds its points.
    void Receive(const RookieMissionEntity& mission, int day);
    void Reward(int id);
    void NextDay() override;
    std::vector<StoredTime> GetStoredTimes() override;
    void Fix() override;

private:
    // Counts the pieces of gear for each level that a mission requires, including missions that an update has added.
    void CountEquipmentLevels();
};

namespace Save {
extern RookieSave Rookie;
}
