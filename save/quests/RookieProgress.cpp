// Counts what the player does for the missions of the rookie event.
#include "save/Search.h"
#include "save/player/Artifact.h"
#include "save/player/Equipments.h"
#include "save/player/User.h"
#include "save/quests/Rookie.h"

using enum RookieMissionType;

namespace {
int CountEquipmentFromLevel(int64_t requiredLevel) {
    auto hasReachedLevel = [requiredLevel](const auto& entry) { return entry.second.Level >= requiredLevel; };
    return int(std::ranges::count_if(Save::Equipment.Pieces(), hasReachedLevel));
}
}  // namespace

void RookieSave::CountAction(RookieMissionType missionType, int64_t amount) {
    if (!IsActive()) return;
    if (missionType == CompleteZone) UpdateLastCompletedZone();
    else if (missionType == Checkin) RecordTodaysLogin();
    else AddProgress(missionType, amount);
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
    if (!WasLoginCounted()) Mission[Checkin]++;
    SetLoginCounted(true);
    On::TrackingRookie.Post();
}

void RookieSave::CountEquipmentLevel(int64_t reachedLevel) {
    const bool isRequiredByMission = Equipment.contains(reachedLevel);  // see InitializeEquipmentCounts()
    if (!IsActive() || !isRequiredByMission) return;
    Equipment[reachedLevel]++;
    On::TrackingRookie.Post();
}

void RookieSave::AddProgressBeforeEventStart() {
    Mission[CompleteZone] = Save::User.LastComplete();
    Mission[CountArtifact] = 0;
    for (auto& [artifactId, level] : Save::Artifact.Levels()) Mission[CountArtifact] += level;
    for (auto& [equipmentId, equipment] : Save::Equipment.Pieces()) {
        if (equipment.Rarity == RarityEquipment::Rare) Mission[HaveRareEquipment]++;
        if (equipment.Rarity == RarityEquipment::Epic) Mission[HaveEpicEquipment]++;
    }
}

void RookieSave::InitializeEquipmentCounts() {
    const RookieMissionEntity* upgradeMission = Base::RookieMission.Find(UpgradeEquipment);
    if (!upgradeMission) return;
    for (int day = 0; day < int(upgradeMission->Target.size()); day++) {
        if (!upgradeMission->IsOfferedOnDay(day)) continue;
        const int64_t requiredLevel = RookieUpgradeTarget::Unpack(upgradeMission->Target[day]).RequiredLevel;
        const bool isCounted = Equipment.contains(requiredLevel);
        if (!isCounted) Equipment[requiredLevel] = CountEquipmentFromLevel(requiredLevel);
    }
}
