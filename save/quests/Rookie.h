#pragma once
#include "content/quests/Rookie.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(TrackingRookie, 111)

// The progress of a mission on a given day, with the numbers that the player sees.
struct RookieMissionProgress {
    const RookieMissionEntity* Mission = nullptr;
    int64_t Value = 0, Target = 1;
    int RequiredLevel = 0;  // level that the pieces of gear must reach, for upgrade missions
    bool IsReceived = false;

    bool CanClaim() const { return !IsReceived && Value >= Target; }
};

// The rookie event: nine days of missions for new players. It starts when the first zone is completed. Each mission
// gives points, and there are rewards (milestones) for certain numbers of points.
// RookieProgress.cpp counts what the player does, and RookieMissions.cpp describes the missions of a day.
class RookieSave : public BaseDataSave {
public:
    std::map<RookieMissionType, int64_t> Mission;  // progress by type of mission, except for UpgradeEquipment
    // Number of pieces of gear that have reached a level, for each level that a mission requires.
    std::map<int64_t, int> Equipment;
    std::map<RookieMissionType, std::vector<int>> Received;  // days on which each mission was claimed
    std::vector<int> Rewarded;                               // code uses ClaimedMilestones()
    int Point = 0;
    bool IsOpen = false;
    DateTime lastTime;       // code uses EndTime()
    DateTime openTime;       // code uses StartTime()
    int Day = 0;             // days since the event started
    bool isCheckin = false;  // code uses WasLoginCounted()
    FIELDS(Mission, Equipment, Received, Rewarded, Point, IsOpen, lastTime, openTime, Day, isCheckin)

    std::vector<int>& ClaimedMilestones() { return Rewarded; }  // IDs
    const std::vector<int>& ClaimedMilestones() const { return Rewarded; }
    bool WasLoginCounted() const { return isCheckin; }  // since the last daily reset
    DateTime StartTime() const { return openTime; }
    DateTime EndTime() const { return lastTime; }

    bool IsActive() const;
    // Returns the time left as text, or an empty string if the event has ended.
    std::string FormatTimeLeft() const;
    // Counts a player action, except for UpgradeEquipment.
    void CountAction(RookieMissionType missionType, int64_t amount = 1);
    // Counts a piece of gear that has reached a level, if a mission requires this level.
    void CountEquipmentLevel(int64_t reachedLevel);
    void Tracking(RookieMissionType type, int64_t amountOrLevel = 1) {
        if (type == RookieMissionType::UpgradeEquipment) CountEquipmentLevel(amountOrLevel);
        else CountAction(type, amountOrLevel);
    }
    // Starts the event if the first zone is completed and the event has not started before.
    void StartIfDue();
    void CheckOpen() { StartIfDue(); }
    void Start();
    void Open() { Start(); }
    // Called when the menu opens. Starts the event if it is due, and updates the missions for logins and completed
    // zones.
    void OnMenuOpened();
    // Updates the current day. Returns whether the day has changed.
    bool UpdateDay();
    bool CheckDay() { return UpdateDay(); }
    // Returns the missions of a day in the order of the table.
    std::vector<RookieMissionProgress> GetMissionsOfDay(int day) const;
    // Whether the player can claim the reward of a mission on this day.
    bool HasClaimableMission(int day) const;
    // Whether the player has enough points for a milestone and has not claimed it yet.
    bool CanClaimMilestone(const RookieRewardEntity& milestone) const;
    // Marks a mission as claimed and adds its points. The caller grants the reward.
    void ClaimMission(const RookieMissionEntity& mission, int day);
    void Receive(const RookieMissionEntity& mission, int day) { ClaimMission(mission, day); }
    // Marks a milestone as claimed. The caller grants the rewards.
    void ClaimMilestone(int milestoneId);
    void Reward(int milestoneId) { ClaimMilestone(milestoneId); }
    void OnDailyReset() override;
    std::vector<StoredTimeReference> GetTimesToCorrect() override;
    void BringUpToDate() override;

private:
    void SetStartTime(DateTime time) { openTime = time; }
    void SetEndTime(DateTime time) { lastTime = time; }
    void SetLoginCounted(bool isCounted) { isCheckin = isCounted; }
    // Adds to the progress of a mission. `amount` is negative for a refund.
    void AddProgress(RookieMissionType missionType, int64_t amount);
    void UpdateLastCompletedZone();
    // Counts today's login, unless it was already counted.
    void RecordTodaysLogin();
    // Counts the pieces of gear for upgrade missions that have no count yet. Does not change existing counts.
    void InitializeEquipmentCounts();
    // Lets gear, artifacts and zones from before the event count for its missions.
    void AddProgressBeforeEventStart();
    RookieMissionProgress GetMissionProgress(const RookieMissionEntity& mission, int day) const;
};

namespace Save {
extern RookieSave Rookie;
}
