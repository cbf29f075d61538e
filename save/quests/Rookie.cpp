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

bool HasMissionOnDay(const RookieMissionEntity& mission, int day) {
    return day < int(mission.Target.size()) && mission.Target[day] != NoMissionToday;
}

// The target of an upgrade mission: a number of pieces that have to reach a level.
struct UpgradeTarget {
    int64_t RequiredLevel;
    int64_t PieceCount;
};
// Returns the two numbers that the table stores as a single one.
UpgradeTarget UnpackUpgradeTarget(int64_t packedTarget) {
    return {.RequiredLevel = packedTarget % RookiePieces, .PieceCount = packedTarget / RookiePieces};
}

int CountEquipmentFromLevel(int64_t requiredLevel) {
    auto hasReachedLevel = [requiredLevel](const auto& entry) { return entry.second.Level >= requiredLevel; };
    return int(std::ranges::count_if(Save::Equipment.Dictionary, hasReachedLevel));
}

// Converts zone IDs, which start at 0, to the numbers that the player sees.
void ConvertZoneIdsToNumbers(RookieMissionProgress& progress) {
    progress.Value++;
    progress.Target++;
}

void ShowUpgradedPieces(RookieMissionProgress& progress, const std::map<int64_t, int>& pieceCountByLevel) {
    const UpgradeTarget target = UnpackUpgradeTarget(progress.Target);
    progress.Value = GetValueOrDefault(pieceCountByLevel, target.RequiredLevel);
    progress.Target = target.PieceCount;
    progress.RequiredLevel = int(target.RequiredLevel) + 1;  // players see levels from 1
}
}  // namespace

bool RookieSave::IsActive() const { return IsOpen && !UnbiasedTime::HasPassedOnTrustedClock(lastTime); }

std::string RookieSave::FormatTimeLeft() const {
    const TimeSpan timeLeft = lastTime - UtcNow();
    return timeLeft > TimeSpan() ? MathExtension::Show(timeLeft) : "";
}

void RookieSave::Tracking(RookieMissionType missionType, int64_t amountOrLevel) {
    if (!IsActive()) return;
    if (missionType == UpgradeEquipment) RecordEquipmentLevel(amountOrLevel);
    else if (missionType == CompleteZone) UpdateLastCompletedZone();
    else if (missionType == Checkin) RecordTodaysLogin();
    else AddProgress(missionType, amountOrLevel);
}

void RookieSave::AddProgress(RookieMissionType missionType, int64_t amount) {
    int64_t& progress = Mission[missionType];
    progress = std::max<int64_t>(progress + amount, 0);
    On::TrackingRookie.Post();
}

void RookieSave::UpdateLastCompletedZone() {
    Mission[CompleteZone] = Save::User.LastComplete();
    On::TrackingRookie.Post();
}

void RookieSave::RecordTodaysLogin() {
    if (!isCheckin) Mission[Checkin]++;
    isCheckin = true;
    On::TrackingRookie.Post();
}

void RookieSave::RecordEquipmentLevel(int64_t reachedLevel) {
    const bool isRequiredByMission = Equipment.contains(reachedLevel);
    if (!isRequiredByMission) return;
    Equipment[reachedLevel]++;
    On::TrackingRookie.Post();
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

void RookieSave::AddProgressBeforeEventStart() {
    Mission[CompleteZone] = Save::User.LastComplete();
    Mission[CountArtifact] = 0;
    for (auto& [artifactId, level] : Save::Artifact.LevelArtifactDic) Mission[CountArtifact] += level;
    for (auto& [equipmentId, equipment] : Save::Equipment.Dictionary) {
        if (equipment.Rarity == RarityEquipment::Rare) Mission[HaveRareEquipment]++;
        if (equipment.Rarity == RarityEquipment::Epic) Mission[HaveEpicEquipment]++;
    }
}

void RookieSave::InitializeEquipmentCounts() {
    const RookieMissionEntity* upgradeMission = Base::RookieMission.Find(UpgradeEquipment);
    if (!upgradeMission) return;
    std::map<int64_t, int>& pieceCountByLevel = Equipment;
    for (int64_t targetOfDay : upgradeMission->Target) {
        if (targetOfDay == NoMissionToday) continue;
        const int64_t requiredLevel = UnpackUpgradeTarget(targetOfDay).RequiredLevel;
        const bool isCounted = pieceCountByLevel.contains(requiredLevel);
        if (!isCounted) pieceCountByLevel[requiredLevel] = CountEquipmentFromLevel(requiredLevel);
    }
}

bool RookieSave::CheckDay() {
    const int today = IsOpen ? std::max((UtcNow() - openTime).Days(), 0) : 0;
    const bool hasDayChanged = Day != today;
    Day = today;
    return hasDayChanged;
}

void RookieSave::OnMenuOpened() {
    CheckOpen();
    Tracking(Checkin);
    Tracking(CompleteZone);
    CheckDay();
    Save::MarkRecordsChanged();
}

std::vector<RookieMissionProgress> RookieSave::GetMissionsOfDay(int day) const {
    std::vector<RookieMissionProgress> missionsOfDay;
    for (const RookieMissionEntity& mission : Base::RookieMission)
        if (HasMissionOnDay(mission, day)) missionsOfDay.push_back(GetMissionProgress(mission, day));
    return missionsOfDay;
}

RookieMissionProgress RookieSave::GetMissionProgress(const RookieMissionEntity& mission, int day) const {
    RookieMissionProgress progress{.Mission = &mission,
                                   .Value = GetValueOrDefault(Mission, mission.Type),
                                   .Target = mission.Target[day],
                                   .IsReceived = Contains(GetValueOrDefault(Received, mission.Type), day)};
    if (mission.Type == CompleteZone) ConvertZoneIdsToNumbers(progress);
    if (mission.Type == UpgradeEquipment) ShowUpgradedPieces(progress, Equipment);
    return progress;
}

bool RookieSave::HasClaimableMission(int day) const {
    const bool hasDayBegun = day <= Day;
    return IsActive() && hasDayBegun && std::ranges::any_of(GetMissionsOfDay(day), &RookieMissionProgress::CanClaim);
}

bool RookieSave::CanClaimMilestone(const RookieRewardEntity& milestone) const {
    return Point >= milestone.Point && !Contains(Rewarded, milestone.Id);
}

void RookieSave::Receive(const RookieMissionEntity& missionToClaim, int day) {
    if (AddIfMissing(Received[missionToClaim.Type], day)) Point += missionToClaim.Point.at(day);
}

void RookieSave::Reward(int milestoneIdToClaim) { AddIfMissing(Rewarded, milestoneIdToClaim); }

void RookieSave::NextDay() {
    isCheckin = false;
    Tracking(Checkin);
}

std::vector<StoredTimeReference> RookieSave::GetTimesToCorrect() {
    return {{openTime, StoredTimeReference::PeriodTime},
            {lastTime, StoredTimeReference::PeriodTime, Constant::TimeRookie}};
}

void RookieSave::Fix() {
    CheckOpen();
    if (IsActive()) InitializeEquipmentCounts();
    CheckDay();
}
