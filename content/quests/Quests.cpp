/*
 * Defines the quest, achievement and rookie tables, the highest rookie reward threshold and the
 * text format of optional rewards. Both conversions share NoReward, so a missing reward survives a
 * round trip.
 */
#include "content/quests/Achievement.h"
#include "content/quests/Quest.h"
#include "content/quests/Rookie.h"

namespace Base {
Table<int, QuestEntity> Quest{"Quest", &QuestEntity::Id};
Table<int, QuestDailyEntity> QuestDaily{"QuestDaily", &QuestDailyEntity::Id};
Table<AchievementType, AchievementEntity> Achievement{"Achievement", &AchievementEntity::Type};
Table<RookieMissionType, RookieMissionEntity> RookieMission{"RookieMission", &RookieMissionEntity::Type};
Table<int, RookieRewardEntity> RookieReward{"RookieReward", &RookieRewardEntity::Id};

int GetMaxRookiePoints() {
    int maxPoints = -1;
    for (const RookieRewardEntity& reward : RookieReward) maxPoints = std::max(maxPoints, reward.Point);
    return maxPoints;
}
}  // namespace Base

namespace {
const std::string NoReward = "-1";
}

bool FromText(std::string_view text, std::optional<LootData>& result) {
    // Having no reward is valid, so this returns true and clears any earlier value.
    if (text == NoReward) {
        result.reset();
        return true;
    }
    // Parsing into a local variable leaves `result` unchanged if the text is invalid.
    LootData reward;
    if (!FromText(text, reward)) return false;
    result = reward;
    return true;
}

std::string ToText(const std::optional<LootData>& reward) { return reward ? ToText(*reward) : NoReward; }
