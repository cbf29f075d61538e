// The course of the rookie event: its start, its days and its rewards. The event starts when a new player completes the
// first zone, and lasts nine days. RookieProgress.cpp counts what the player does.
//
// The day of the event changes 24 hours after its start, see UpdateDay(). Logins are counted once per calendar day, see
// NextDay().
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
    openTime = UtcNow();
    EndTime() = openTime + Constant::TimeRookie;
    for (const RookieMissionEntity& mission : Base::RookieMission) {
        const bool hasSingleCount = mission.Type != UpgradeEquipment;  // this mission has a count for each level
        if (hasSingleCount) Mission.try_emplace(mission.Type, 0);
    }
    InitializeEquipmentCounts();
    AddProgressBeforeEventStart();
}

bool RookieSave::UpdateDay() {
    const int today = IsOpen ? std::max((UtcNow() - openTime).Days(), 0) : 0;
    const bool hasDayChanged = Day != today;
    Day = today;
    return hasDayChanged;
}

void RookieSave::OnMenuOpened() {
    StartIfDue();
    UpdateDay();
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
    const bool isNewlyClaimed = AddIfMissing(Received[mission.Type], day);
    if (isNewlyClaimed) Point += mission.Point.at(day);
}

void RookieSave::ClaimMilestone(int milestoneId) { AddIfMissing(ClaimedMilestones(), milestoneId); }

// Called by the daily reset, when the player starts the game on a new day or plays at midnight. Counts this as a login.
void RookieSave::NextDay() {
    WasLoginCounted() = false;
    if (IsActive()) RecordTodaysLogin();
}

std::vector<StoredTimeReference> RookieSave::GetTimesToCorrect() {
    return {{openTime, StoredTimeReference::PeriodTime},
            {EndTime(), StoredTimeReference::PeriodTime, Constant::TimeRookie}};
}

void RookieSave::Fix() {
    StartIfDue();
    if (IsActive()) InitializeEquipmentCounts();
    UpdateDay();
}
