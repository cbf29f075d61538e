#include "content/check/Fit.h"
#include "content/quests/Achievement.h"
#include "content/quests/Quest.h"
#include "content/quests/Rookie.h"

namespace {
constexpr size_t RookieDays = 9;

// What quests count is never set back: one that asks for no more than an earlier one is done when it appears.
void FitChain(Fit& fit) {
    std::map<QuestType, int> asked;
    for (int id = 0; id < Base::Quest.size(); id++) {
        const QuestEntity& quest = Base::Quest[id];
        if (!quest.Active) continue;
        fit.Need(quest.Target > asked[quest.Type], "Quest", std::to_string(id) + " asks for nothing new");
        asked[quest.Type] = quest.Target;
    }
    fit.Need(Base::Quest[Base::Quest.size() - 1].Active, "Quest", "the last one cannot be skipped");
}

void FitAchievement(Fit& fit, const AchievementEntity& achievement) {
    auto isLikeFirst = [&](const LootData& reward) { return reward.Type == achievement.Rewards.front().Type; };
    fit.Need(std::ranges::all_of(achievement.Rewards, isLikeFirst), "Achievement",
             NameOf(achievement.Type) + " needs rewards of one kind");
}

// The points of all days on which the mission is offered.
int FitRookieMission(Fit& fit, const RookieMissionEntity& mission) {
    size_t days = mission.Target.size();
    bool isWhole = days >= RookieDays && mission.Point.size() == days && mission.Reward.size() == days;
    fit.Need(isWhole, "RookieMission",
             NameOf(mission.Type) + " needs three lists of equal length, for nine days or more");
    int points = 0;
    for (size_t day = 0; isWhole && day < RookieDays; day++) {
        if (mission.Target[day] == -1) continue;
        fit.Need(mission.Reward[day].has_value(), "RookieMission",
                 NameOf(mission.Type) + " has no reward on day " + std::to_string(day + 1));
        points += mission.Point[day];
    }
    return points;
}
}  // namespace

void FitQuests(Fit& fit) {
    FitChain(fit);
    for (auto& quest : Base::QuestDaily)
        fit.Need(quest.Type != DailyQuestType::WatchAdsEnergy, "QuestDaily", "nothing counts WatchAdsEnergy");
    for (auto& achievement : Base::Achievement) FitAchievement(fit, achievement);

    int points = 0;
    for (auto& mission : Base::RookieMission) points += FitRookieMission(fit, mission);
    fit.Need(points >= Base::MostRookiePoints(), "RookieReward", "asks for more points than the missions bring");
}
