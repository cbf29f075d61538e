// The course of the rookie event: its start, its days and its rewards. RookieProgress.cpp counts what the player
// does.
#include "save/quests/Rookie.h"

#include "framework/Constant.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/player/User.h"

using enum RookieMissionType;
using UnbiasedTime::UtcNow;

RookieSave Save::Rookie;

bool RookieSave::IsActive() const { return IsOpen && !UnbiasedTime::HasPassedOnTrustedClock(lastTime); }

std::string RookieSave::FormatTimeLeft() const {
    const TimeSpan timeLeft = lastTime - UtcNow();
    return timeLeft > TimeSpan() ? MathExtension::Show(timeLeft) : "";
}

void RookieSave::CheckOpen() {
    if (!IsOpen && Save::User.HasCompletedZone(Constant::OpenRookie)) Open();
}

void RookieSave::Open() {
    IsOpen = true;
    openTime = UtcNow();
    lastTime = openTime + Constant::TimeRookie;
    for (const RookieMissionEntity& mission : Base::RookieMission)
        if (mission.Type != UpgradeEquipment) Mission.try_emplace(mission.Type, 0);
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
    CheckOpen();
    UpdateDay();
    CountAction(Checkin);
    CountAction(CompleteZone);
    Save::MarkRecordsChanged();
}

bool RookieSave::CanClaimMilestone(const RookieRewardEntity& milestone) const {
    return Point >= milestone.Point && !Contains(Rewarded, milestone.Id);
}

void RookieSave::ClaimMission(const RookieMissionEntity& mission, int day) {
    const bool isNewlyClaimed = AddIfMissing(Received[mission.Type], day);
    if (isNewlyClaimed) Point += mission.Point.at(day);
}

void RookieSave::ClaimMilestone(int milestoneId) { AddIfMissing(Rewarded, milestoneId); }

// Counts the login of the new day. The day of the event changes at another time, see UpdateDay().
void RookieSave::NextDay() {
    isCheckin = false;
    CountAction(Checkin);
}

std::vector<StoredTimeReference> RookieSave::GetTimesToCorrect() {
    return {{openTime, StoredTimeReference::PeriodTime},
            {lastTime, StoredTimeReference::PeriodTime, Constant::TimeRookie}};
}

void RookieSave::Fix() {
    CheckOpen();
    if (IsActive()) InitializeEquipmentCounts();
    UpdateDay();
}
