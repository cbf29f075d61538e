// The course of the rookie event: its start, its days and its rewards. The event starts when a new player completes the
// first zone, and lasts nine days. RookieProgress.cpp counts what the player does.
//
// There are two kinds of days. The days of the event begin at the hour at which it started, and each has its own
// missions: UpdateDay() calculates the current one. Logins count once after each daily reset of the game, see
// OnDailyReset().
#include "save/quests/Rookie.h"

#include "framework/Constant.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/player/User.h"

using enum RookieMissionType;
using UnbiasedTime::UtcNow;

RookieSave Save::Rookie;

bool RookieSave::IsActive() const { return IsOpen && !UnbiasedTime::HasPassedOnTrustedClock(EndTime()); }

std::string RookieSave::FormatTimeLeft() const {
    const TimeSpan timeLeft = EndTime() - UtcNow();
    return timeLeft > TimeSpan() ? MathExtension::Show(timeLeft) : "";
}

void RookieSave::StartIfDue() {
    if (!IsOpen && Save::User.HasCompletedZone(Constant::OpenRookie)) Start();
}

void RookieSave::Start() {
    IsOpen = true;
    SetStartTime(UtcNow());
    SetEndTime(StartTime() + Constant::TimeRookie);
    for (const RookieMissionEntity& mission : Base::RookieMission) {
        const bool hasSingleCount = mission.Type != UpgradeEquipment;  // this mission has a count for each level
        if (hasSingleCount) Mission.try_emplace(mission.Type, 0);
    }
    InitializeEquipmentCounts();
    AddProgressBeforeEventStart();
}

bool RookieSave::UpdateDay() {
    const int today = IsOpen ? std::max((UtcNow() - StartTime()).Days(), 0) : 0;
    const bool hasDayChanged = Day != today;
    Day = today;
    return hasDayChanged;
}

void RookieSave::BringUpToDate() {
    StartIfDue();
    UpdateDay();
    if (IsActive()) InitializeEquipmentCounts();  // an update of the game may have added missions
}

void RookieSave::OnMenuOpened() {
    BringUpToDate();
    if (IsActive()) {
        RecordTodaysLogin();
        UpdateLastCompletedZone();
    }
    Save::MarkRecordsChanged();
}

bool RookieSave::CanClaimMilestone(const RookieRewardEntity& milestone) const {
    return Point >= milestone.Point && !Contains(ClaimedMilestones(), milestone.Id);
}

void RookieSave::ClaimMission(const RookieMissionEntity& mission, int day) {
    std::vector<int>& claimedDays = Received[mission.Type];
    const bool isNewlyClaimed = AddIfMissing(claimedDays, day);
    if (isNewlyClaimed) Point += mission.Point.at(day);
}

void RookieSave::ClaimMilestone(int milestoneId) { AddIfMissing(ClaimedMilestones(), milestoneId); }

void RookieSave::OnDailyReset() {
    SetLoginCounted(false);
    if (IsActive()) RecordTodaysLogin();  // the player is in the game at this moment
}

std::vector<StoredTimeReference> RookieSave::GetTimesToCorrect() {
    DateTime &startTime = openTime, &endTime = lastTime;
    return {{startTime, StoredTimeReference::PeriodTime},
            {endTime, StoredTimeReference::PeriodTime, Constant::TimeRookie}};
}
