/*
 * Checks that quests, achievements and rookie missions can be completed and rewarded.
 * CheckQuestTables walks through the tables and passes each finding to the ConsistencyCheck.
 * FitRookieMission both checks a mission and returns its points, because the sum over all missions
 * is finally compared with the highest rookie reward.
 */
#include "content/battle/Zone.h"
#include "content/check/ConsistencyCheck.h"
#include "content/quests/Achievement.h"
#include "content/quests/Quest.h"
#include "content/quests/Rookie.h"
#include "framework/Constant.h"

namespace {
// Mission lists may be longer, but only the days up to this number are checked and counted.
constexpr size_t RookieDays = 9;

// Zones and levels are counted from 1 here.
bool IsInCampaign(int zone, int level) {
    // The zone is tested first because it is used as an index into the zone table.
    return zone >= 1 && zone <= Constant::MaxZone && level >= 1 && level <= Base::Zone[zone - 1].Level.size();
}
bool CanBeDone(const QuestEntity& quest) {
    if (quest.Type == QuestType::PassLevel) return IsInCampaign(quest.Target / QuestZone, quest.Target % QuestZone);
    // A chapter only has to exist, so its first level is tested. Types other than these two have
    // no upper limit.
    return quest.Type != QuestType::PassChapter || IsInCampaign(quest.Target, 1);
}

// What quests count is never set back: one that asks for no more than an earlier one is done when it appears. One that
// nobody can do would end the chain for good.
void FitChain(ConsistencyCheck& fit) {
    std::map<QuestType, int> asked;
    for (int id = 0; id < Base::Quest.size(); id++) {
        const QuestEntity& quest = Base::Quest[id];
        // Skipped quests do not raise the target that later quests have to exceed.
        if (!quest.Active) continue;
        fit.Expect(CanBeDone(quest), {"Quest", "Target", {{"Id", id}}},
                   "is beyond the last zone, or a zone's last level");
        // A type that has not occurred yet starts at 0, so its first target must be at least 1.
        // After a target of 5, another 5 fails and 6 passes.
        fit.Expect(quest.Target > asked[quest.Type], {"Quest", "Target", {{"Id", id}}}, "asks for nothing new");
        asked[quest.Type] = quest.Target;
    }
    int last = Base::Quest.size() - 1;
    fit.Expect(Base::Quest[last].Active, {"Quest", "Active", {{"Id", last}}}, "the last one cannot be skipped");
}

void FitAchievement(ConsistencyCheck& fit, const AchievementEntity& achievement) {
    // For an empty reward list, all_of is true without calling this, so front() is never used on
    // an empty list.
    auto isLikeFirst = [&](const LootData& reward) { return reward.Type == achievement.Rewards.front().Type; };
    fit.Expect(std::ranges::all_of(achievement.Rewards, isLikeFirst),
               {"Achievement", "Reward", {{"Type", achievement.Type}}}, "they must be of one kind");
}

// The points of all days on which the mission is offered.
int FitRookieMission(ConsistencyCheck& fit, const RookieMissionEntity& mission) {
    size_t days = mission.Target.size();
    bool isWhole = days >= RookieDays && mission.Point.size() == days && mission.Reward.size() == days;
    std::vector<ErrorLocation::Cell> row{{"Type", mission.Type}};
    fit.Expect(isWhole, {"RookieMission", "", row}, "needs three lists of equal length, for nine days or more");
    int points = 0;
    // Testing `isWhole` here prevents reading past the end of a shorter list. Such a mission adds
    // 0 points.
    for (size_t day = 0; isWhole && day < RookieDays; day++) {
        int64_t target = mission.Target[day];
        // The mission is not offered on this day, so it needs no reward and its points cannot be
        // earned.
        if (target == -1) continue;
        // With 10000 per piece, 60010 asks for 6 pieces of level 10, while 10 would ask for no
        // pieces.
        bool hasPieces = mission.Type != RookieMissionType::UpgradeEquipment || target >= RookiePieces;
        fit.Expect(hasPieces, {"RookieMission", "Target", row},
                   "must say how many pieces: pieces x 10000 + their level");
        fit.Expect(mission.Reward[day].has_value(), {"RookieMission", "Reward", row},
                   "there is none on day " + std::to_string(day + 1));
        points += mission.Point[day];
    }
    return points;
}
}  // namespace

void CheckQuestTables(ConsistencyCheck& fit) {
    FitChain(fit);
    for (auto& quest : Base::QuestDaily)
        fit.Expect(quest.Type != DailyQuestType::WatchAdsEnergy, {"QuestDaily", "Type", {{"Id", quest.Id}}},
                   "nothing counts WatchAdsEnergy");
    for (auto& achievement : Base::Achievement) FitAchievement(fit, achievement);

    int points = 0;
    for (auto& mission : Base::RookieMission) points += FitRookieMission(fit, mission);
    // This is -1 if there are no rewards, so even a total of 0 points is enough then.
    int most = Base::GetMaxRookiePoints();
    fit.Expect(points >= most, {"RookieReward", "Point", {{"Point", most}}}, "is more than the missions bring");
}
