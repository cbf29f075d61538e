#include "panels/UINoti.h"
#include "ui/quests/AchievementGoals.h"
#include "ui/quests/DailyQuestGoals.h"

namespace {
// A dot that is visible if the player can claim a quest or an achievement.
class UINotiMission : public UINoti {
    bool HasNoti() override {
        return std::ranges::any_of(DailyQuestGoals::GetAll(), &Goal::CanClaim) ||
               std::ranges::any_of(AchievementGoals::GetAll(), &Goal::CanClaim);
    }
};
COMPONENT(UINotiMission, UINoti);
}  // namespace
