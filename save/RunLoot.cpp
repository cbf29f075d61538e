#include "save/RunLoot.h"

#include <ranges>

#include "content/battle/Zone.h"
#include "content/events/NewHero.h"
#include "content/seasonal/Christmas.h"
#include "content/seasonal/Halloween.h"
#include "framework/Constant.h"
#include "save/Loot.h"
#include "save/events/Christmas.h"
#include "save/events/Halloween.h"
#include "save/run/Zone.h"

namespace {
template <class Modes>
int GetDropFactor(const Modes& modes, Difficulty difficulty) {
    auto* row = modes.Find(difficulty);
    return (row ? *row : modes[Difficulty::Easy]).DropMul;
}

bool IsZoneWon(const ZoneData& run, int levels) { return levels >= int(Base::Zone[run.Zone].Level.size()); }
}  // namespace

std::vector<LootData> Utils::GetRunRewards(const ZoneData& run, int completedLevels) {
    std::vector<LootData> loot;
    for (const LevelEntity& level : Base::Zone[run.Zone].Level) {
        if (level.Id >= completedLevels) break;
        loot.insert(loot.end(), level.Reward.begin(), level.Reward.end());
    }
    for (auto& [type, amount] : run.Currency) loot.emplace_back(type, amount);
    loot.insert(loot.end(), run.Equipment.begin(), run.Equipment.end());
    if (run.Pumpkin > 0 && run.ShouldDropEventTokens(Constant::HalloweenZoneId, Save::Halloween.HalloweenEnable))
        loot.emplace_back(LootType::Pumpkin, run.Pumpkin * GetDropFactor(Base::HalloweenMode, run.Difficulty));
    if (run.ChristmasBox > 0 && run.ShouldDropEventTokens(Constant::ChristmasZoneId, Save::Christmas.ChristmasEnable))
        loot.emplace_back(LootType::ChristmasBox,
                          run.ChristmasBox * GetDropFactor(Base::ChristmasMode, run.Difficulty));
    if (run.HeroMedal > 0) loot.emplace_back(LootType::MedalHeroMode, run.HeroMedal);
    if (run.Zone == Constant::NewHeroModeZoneId && IsZoneWon(run, completedLevels)) {
        auto& prize = Base::NewHeroMode[run.Difficulty].Prize;
        loot.insert(loot.end(), prize.begin(), prize.end());
    }
    return MergeLootIntoOne(loot);
}

std::vector<LootData> Utils::MergeLootIntoOne(const std::vector<LootData>& rewards) {
    // The rewards in these lists are in the reverse order of `loot`.
    std::vector<LootData> currencies, fragments, equipment;
    std::map<LootType, int64_t> amounts{
        {LootType::Pumpkin, 0}, {LootType::ChristmasBox, 0}, {LootType::MedalTitan, 0}, {LootType::MedalHeroMode, 0}};
    constexpr int excludedSlots = 2;  // battles drop no fragments for the last two slots, which are necklaces and pets
    std::vector<LootData> resolved = RollRandomRewards(ConvertDuplicateRewards(rewards), excludedSlots);
    for (const LootData& reward : resolved | std::views::reverse) {
        if (reward.AsCurrency()) AddOrMergeReward(currencies, reward);
        else if (reward.AsFragment()) AddOrMergeReward(fragments, reward);
        else if (auto* item = reward.AsEquipment()) equipment.emplace_back(*item);
        else if (auto amount = amounts.find(reward.Type); amount != amounts.end())
            amount->second += reward.GetIdOrAmount();
    }
    std::vector<LootData> merged = currencies;
    merged.insert(merged.end(), fragments.begin(), fragments.end());
    merged.insert(merged.end(), equipment.begin(), equipment.end());
    for (auto& [type, amount] : amounts)
        if (amount > 0) merged.emplace_back(type, amount);
    return merged;
}
