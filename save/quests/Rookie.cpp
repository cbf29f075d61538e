// The course of the rookie event: its start, its days and its rewards. The event starts when a new player completes the
// first zone, and lasts nine days. RookieProgress.cpp counts what the player does.
//
// There are two kinds of days. The missions change every 24 hours after the start of the event, see UpdateDay(). Logins
// are counted once after each daily reset, see NextDay(). The game calls:
// - Fix() when it loads the record
// - OnMenuOpened() each time the player sees the menu
// - NextDay() at each daily reset, which happens at least 24 hours after the previous one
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

// Counts a login after a daily reset. Does not change `Day`, the day of the event.
void RookieSave::NextDay() {
    bool& wasLoginCounted = WasLoginCounted();
    wasLoginCounted = false;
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
