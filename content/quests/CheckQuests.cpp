// Checks that players can complete all quests and missions. Each error names the table, the column and the row.
#include "content/battle/Zone.h"
#include "content/check/ConsistencyCheck.h"
#include "content/quests/Achievement.h"
#include "content/quests/Quest.h"
#include "content/quests/Rookie.h"
#include "framework/Constant.h"

namespace {
constexpr size_t RookieDays = 9;

// Whether the campaign contains this level. `zone` and `level` start at 1.
bool IsInCampaign(int zone, int level) {
    const bool isZone = zone >= 1 && zone <= Constant::MaxZone;
    return isZone && level >= 1 && level <= Base::Zone[zone - 1].Level.size();
}

bool IsPossible(const QuestEntity& quest) {
    if (quest.Type == QuestType::PassLevel) {
        const auto [zone, level] = QuestLevel::Unpack(quest.Target);
        return IsInCampaign(zone, level);
    }
    if (quest.Type == QuestType::PassChapter) return IsInCampaign(/*zone=*/quest.Target, /*level=*/1);
    return true;  // the other quests have no limit
}

// Checks that players can complete all quests, because an impossible quest would block all later quests. Each target
// must be higher than in earlier quests of the same type. The counts are never reset, so the quest would otherwise be
// complete from the start.
void CheckQuestChain(ConsistencyCheck& check) {
    if (Base::Quest.size() == 0) return;  // the schema reports empty tables
    std::map<QuestType, int> highestTargets;
    for (int id = 0; id < Base::Quest.size(); id++) {
        const QuestEntity& quest = Base::Quest[id];
        if (!quest.Active) continue;
        const ErrorLocation location{.Table = "Quest", .Column = "Target", .Row = {{"Id", id}}};
        check.Expect(IsPossible(quest), location, "is beyond the last zone, or a zone's last level");
        int& highestTarget = highestTargets[quest.Type];
        check.Expect(quest.Target > highestTarget, location, "must be higher than in earlier quests of this type");
        highestTarget = std::max(highestTarget, int(quest.Target));
    }
    const int lastId = Base::Quest.size() - 1;
    check.Expect(Base::Quest[lastId].Active, {.Table = "Quest", .Column = "Active", .Row = {{"Id", lastId}}},
                 "the last quest must be active");
}

void CheckDailyQuests(ConsistencyCheck& check) {
    for (const QuestDailyEntity& quest : Base::QuestDaily)
        check.Expect(quest.Type != DailyQuestType::WatchAdsEnergy,
                     {.Table = "QuestDaily", .Column = "Type", .Row = {{"Id", quest.Id}}},
                     "the game does not count WatchAdsEnergy");
}

void CheckAchievement(ConsistencyCheck& check, const AchievementEntity& achievement) {
    auto hasSameType = [&](const LootData& reward) { return reward.Type == achievement.Rewards.front().Type; };
    check.Expect(std::ranges::all_of(achievement.Rewards, hasSameType),
                 {.Table = "Achievement", .Column = "Reward", .Row = {{"Type", achievement.Type}}},
                 "all rewards must have the same type");
}

// Whether the mission has a target, points and a reward for each day.
bool HasEntriesForAllDays(const RookieMissionEntity& mission) {
    const size_t dayCount = mission.Target.size();
    return dayCount >= RookieDays && mission.Point.size() == dayCount && mission.Reward.size() == dayCount;
}

void CheckUpgradeEquipmentTarget(ConsistencyCheck& check, int64_t target) {
    check.Expect(RookieUpgradeTarget::Unpack(target).PieceCount > 0,
                 {.Table = "RookieMission", .Column = "Target", .Row = {{"Type", RookieMissionType::UpgradeEquipment}}},
                 "must be the number of pieces x 10000 + their level");
}

void CheckRookieMissionOnDay(ConsistencyCheck& check, const RookieMissionEntity& mission, size_t day) {
    if (mission.Type == RookieMissionType::UpgradeEquipment) CheckUpgradeEquipmentTarget(check, mission.Target[day]);
    check.Expect(mission.Reward[day].has_value(),
                 {.Table = "RookieMission", .Column = "Reward", .Row = {{"Type", mission.Type}}},
                 "there is no reward on day " + std::to_string(day + 1));
}

void CheckRookieMission(ConsistencyCheck& check, const RookieMissionEntity& mission) {
    if (!HasEntriesForAllDays(mission)) {
        check.AddError({.Table = "RookieMission", .Row = {{"Type", mission.Type}}},
                       "Target, Point and Reward need entries for the same number of days, at least " +
                           std::to_string(RookieDays));
        return;
    }
    for (size_t day = 0; day < RookieDays; day++)
        if (mission.IsOfferedOnDay(int(day))) CheckRookieMissionOnDay(check, mission, day);
}

// Returns the points of all days on which the mission is offered.
int GetTotalPoints(const RookieMissionEntity& mission) {
    if (!HasEntriesForAllDays(mission)) return 0;
    int totalPoints = 0;
    for (size_t day = 0; day < RookieDays; day++)
        if (mission.IsOfferedOnDay(int(day))) totalPoints += mission.Point[day];
    return totalPoints;
}

void CheckRookieMissions(ConsistencyCheck& check) {
    int obtainablePoints = 0;
    for (const RookieMissionEntity& mission : Base::RookieMission) {
        CheckRookieMission(check, mission);
        obtainablePoints += GetTotalPoints(mission);
    }
    const int neededPoints = Base::GetMaxRookiePoints();
    check.Expect(obtainablePoints >= neededPoints,
                 {.Table = "RookieReward", .Column = "Point", .Row = {{"Point", neededPoints}}},
                 "is more than all missions give");
}
}  // namespace

void CheckQuestTables(ConsistencyCheck& check) {
    CheckQuestChain(check);
    CheckDailyQuests(check);
    for (const AchievementEntity& achievement : Base::Achievement) CheckAchievement(check, achievement);
    CheckRookieMissions(check);
}
