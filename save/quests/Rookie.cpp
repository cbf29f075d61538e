#include "save/quests/Rookie.h"

#include "framework/Constant.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/player/Artifact.h"
#include "save/player/Equipments.h"
#include "save/player/User.h"

using enum RookieMissionType;
using UnbiasedTime::UtcNow;

RookieSave Save::Rookie;

namespace {
constexpr int64_t NoMissionToday = -1;
}  // namespace

bool RookieSave::IsActive() const { return IsOpen && !UnbiasedTime::HasCertainlyPassed(lastTime); }

std::string RookieSave::FormatTimeLeft() const {
    TimeSpan left = lastTime - UtcNow();
    return left > TimeSpan() ? MathExtension::Show(left) : "";
}

void RookieSave::Tracking(RookieMissionType missionType, int64_t progress) {
    if (!IsActive()) return;
    if (missionType == UpgradeEquipment) {
        int* reached = FindValue(Equipment, progress);
        if (!reached) return;
        ++*reached;
    } else if (missionType == CompleteZone) {
        Mission[missionType] = Save::User.LastComplete();
    } else if (missionType == Checkin) {
        if (!isCheckin) Mission[missionType]++;
        isCheckin = true;
    } else {
        int64_t& counted = Mission[missionType];
        counted = std::max<int64_t>(counted + progress, 0);  // `value` is negative for a refund
    }
    On::TrackingRookie.Post();
}

void RookieSave::CheckOpen() {
    if (!IsOpen && Save::User.HasCompletedZone(Constant::OpenRookie)) Open();
}

// Starts the event. Gear, artifacts and zones from before the event count for its missions.
void RookieSave::Open() {
    IsOpen = true;
    openTime = UtcNow();
    lastTime = openTime + Constant::TimeRookie;
    for (auto& row : Base::RookieMission)
        if (row.Type != UpgradeEquipment) Mission.try_emplace(row.Type, 0);
    CountUpgradedEquipment();
    Mission[CompleteZone] = Save::User.LastComplete();
    Mission[CountArtifact] = 0;
    for (auto [id, level] : Save::Artifact.LevelArtifactDic) Mission[CountArtifact] += level;
    for (auto& [id, item] : Save::Equipment.Dictionary) {
        if (item.Rarity == RarityEquipment::Rare) Mission[HaveRareEquipment]++;
        if (item.Rarity == RarityEquipment::Epic) Mission[HaveEpicEquipment]++;
    }
}

void RookieSave::CountUpgradedEquipment() {
    auto* mission = Base::RookieMission.Find(UpgradeEquipment);
    if (!mission) return;
    for (int64_t target : mission->Target) {
        int64_t level = target % RookiePieces;
        if (target == NoMissionToday || Equipment.contains(level)) continue;
        auto hasReached = [level](const auto& entry) { return entry.second.Level >= level; };
        Equipment[level] = int(std::ranges::count_if(Save::Equipment.Dictionary, hasReached));
    }
}

bool RookieSave::CheckDay() {
    int today = IsOpen ? std::max((UtcNow() - openTime).Days(), 0) : 0;
    return std::exchange(Day, today) != today;
}

void RookieSave::OnMenuOpened() {
    CheckOpen();
    Tracking(Checkin, 1);
    Tracking(CompleteZone, 1);
    CheckDay();
    Save::MarkRecordsChanged();
}

std::vector<RookieMissionProgress> RookieSave::GetMissionsOfDay(int day) const {
    std::vector<RookieMissionProgress> steps;
    for (auto& row : Base::RookieMission) {
        if (day >= int(row.Target.size()) || row.Target[day] == NoMissionToday) continue;
        int64_t target = row.Target[day];
        RookieMissionProgress step{&row, GetValueOrDefault(Mission, row.Type), target};
        step.IsReceived = Contains(GetValueOrDefault(Received, row.Type), day);
        // Zone IDs start at 0, but the player sees numbers from 1.
        if (row.Type == CompleteZone) {
            step.Value++;
            step.Target++;
        } else if (row.Type == UpgradeEquipment) {
            const int64_t storedLevel = target % RookiePieces;
            step.Value = GetValueOrDefault(Equipment, storedLevel);
            step.Target = target / RookiePieces;
            step.RequiredLevel = int(storedLevel) + 1;
        }
        steps.push_back(step);
    }
    return steps;
}

bool RookieSave::HasClaimableMission(int day) const {
    return IsActive() && day <= Day && std::ranges::any_of(GetMissionsOfDay(day), &RookieMissionProgress::CanClaim);
}

bool RookieSave::CanClaimMilestone(const RookieRewardEntity& milestone) const {
    return Point >= milestone.Point && !Contains(Rewarded, milestone.Id);
}

void RookieSave::Receive(const RookieMissionEntity& claimedMission, int day) {
    if (AddIfMissing(Received[claimedMission.Type], day)) Point += claimedMission.Point.at(day);
}

void RookieSave::Reward(int milestoneId) { AddIfMissing(Rewarded, milestoneId); }

void RookieSave::NextDay() {
    isCheckin = false;
    Tracking(Checkin, 1);
}

std::vector<StoredTime> RookieSave::GetStoredTimes() {
    return {{openTime, StoredTime::PeriodTime}, {lastTime, StoredTime::PeriodTime, Constant::TimeRookie}};
}

void RookieSave::Fix() {
    CheckOpen();
    if (IsActive()) CountUpgradedEquipment();
    CheckDay();
}
