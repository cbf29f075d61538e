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
    return zone >= 1 && zone <= Constant::MaxZone && level >= 1 && level <= Base::Zone[zone - 1].Level.size();
}
bool IsPossible(const QuestEntity& quest) {
    if (quest.Type == QuestType::PassLevel) return IsInCampaign(quest.Target / QuestZone, quest.Target % QuestZone);
    return quest.Type != QuestType::PassChapter || IsInCampaign(quest.Target, 1);
}

// Checks that players can complete all quests, because an impossible quest would block all later quests. Each target
// must be higher than in earlier quests of the same type. The counts are never reset, so the quest would otherwise be
// complete from the start.
void CheckQuestChain(ConsistencyCheck& check) {
    std::map<QuestType, int> highestTargets;
    for (int id = 0; id < Base::Quest.size(); id++) {
        const QuestEntity& quest = Base::Quest[id];
        if (!quest.Active) continue;
        check.Expect(IsPossible(quest), {"Quest", "Target", {{"Id", id}}},
                     "is beyond the last zone, or a zone's last level");
        check.Expect(quest.Target > highestTargets[quest.Type], {"Quest", "Target", {{"Id", id}}},
                     "must be higher than in earlier quests of this type");
        highestTargets[quest.Type] = quest.Target;
    }
    int last = Base::Quest.size() - 1;
    check.Expect(Base::Quest[last].Active, {"Quest", "Active", {{"Id", last}}}, "the last quest must be active");
}

void CheckAchievement(ConsistencyCheck& check, const AchievementEntity& achievement) {
    auto hasSameType = [&](const LootData& reward) { return reward.Type == achievement.Rewards.front().Type; };
    check.Expect(std::ranges::all_of(achievement.Rewards, hasSameType),
                 {"Achievement", "Reward", {{"Type", achievement.Type}}}, "all rewards must have the same type");
}

// Checks a mission, and returns the total points of all days on which it is offered.
int CheckRookieMission(ConsistencyCheck& check, const RookieMissionEntity& mission) {
    size_t days = mission.Target.size();
    bool isComplete = days >= RookieDays && mission.Point.size() == days && mission.Reward.size() == days;
    std::vector<ErrorLocation::Cell> row{{"Type", mission.Type}};
    check.Expect(isComplete, {"RookieMission", "", row}, "needs three lists of equal length, for nine days or more");
    int points = 0;
    for (size_t day = 0; isComplete && day < RookieDays; day++) {
        int64_t target = mission.Target[day];
        if (target == -1) continue;
        bool hasPieces = mission.Type != RookieMissionType::UpgradeEquipment || target >= RookiePieces;
        check.Expect(hasPieces, {"RookieMission", "Target", row}, "must be the number of pieces x 10000 + their level");
        check.Expect(mission.Reward[day].has_value(), {"RookieMission", "Reward", row},
                     "there is no reward on day " + std::to_string(day + 1));
        points += mission.Point[day];
    }
    return points;
}
}  // namespace

void CheckQuestTables(ConsistencyCheck& check) {
    CheckQuestChain(check);
    for (auto& quest : Base::QuestDaily)
        check.Expect(quest.Type != DailyQuestType::WatchAdsEnergy, {"QuestDaily", "Type", {{"Id", quest.Id}}},
                     "the game does not count WatchAdsEnergy");
    for (auto& achievement : Base::Achievement) CheckAchievement(check, achievement);

    int points = 0;
    for (auto& mission : Base::RookieMission) points += CheckRookieMission(check, mission);
    int maxPoints = Base::GetMaxRookiePoints();
    check.Expect(points >= maxPoints, {"RookieReward", "Point", {{"Point", maxPoints}}},
                 "is more than all missions give");
}
