// Calculates what the player receives at the end of a campaign battle.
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
int GetTokenFactor(const Modes& eventModes, Difficulty difficulty) {
    auto* mode = eventModes.Find(difficulty);
    return mode ? mode->DropMul : eventModes[Difficulty::Easy].DropMul;
}

bool HasCompletedZone(const ZoneData& run, int completedLevels) {
    return completedLevels >= int(Base::Zone[run.Zone].Level.size());
}

void AppendRewards(std::vector<LootData>& rewards, const std::vector<LootData>& addedRewards) {
    rewards.insert(rewards.end(), addedRewards.begin(), addedRewards.end());
}

// Returns the rewards of the first `completedLevels` levels.
std::vector<LootData> GetLevelRewards(const ZoneData& run, int completedLevels) {
    std::vector<LootData> rewards;
    auto isCompleted = [completedLevels](const LevelEntity& level) { return level.Id < completedLevels; };
    for (const LevelEntity& level : Base::Zone[run.Zone].Level | std::views::take_while(isCompleted))
        AppendRewards(rewards, level.Reward);
    return rewards;
}

// Returns the event tokens that the player has collected. A higher difficulty multiplies them.
std::vector<LootData> GetCollectedTokens(const ZoneData& run) {
    const bool dropsPumpkins = run.ShouldDropEventTokens(Constant::HalloweenZoneId, Save::Halloween.HalloweenEnable);
    const bool dropsBoxes = run.ShouldDropEventTokens(Constant::ChristmasZoneId, Save::Christmas.ChristmasEnable);
    std::vector<LootData> tokens;
    if (dropsPumpkins)
        tokens.emplace_back(LootType::Pumpkin, run.Pumpkin * GetTokenFactor(Base::HalloweenMode, run.Difficulty));
    if (dropsBoxes)
        tokens.emplace_back(LootType::ChristmasBox,
                            run.ChristmasBox * GetTokenFactor(Base::ChristmasMode, run.Difficulty));
    tokens.emplace_back(LootType::MedalHeroMode, run.HeroMedal);
    std::erase_if(tokens, [](const LootData& token) { return token.GetIdOrAmount() <= 0; });
    return tokens;
}

bool IsEventToken(LootType type) {
    using enum LootType;
    return type == Pumpkin || type == ChristmasBox || type == MedalTitan || type == MedalHeroMode;
}

// Adds up amounts of the same currency, fragment or event token. Returns currencies first, then fragments, gear and
// event tokens. Leaves out heroes and pets, which battles do not grant.
std::vector<LootData> MergeBattleRewards(const std::vector<LootData>& rewards) {
    std::vector<LootData> mergedRewards;
    for (const LootData& reward : rewards)
        if (reward.AsCurrency()) Utils::AddOrMergeReward(mergedRewards, reward);
    for (const LootData& reward : rewards)
        if (reward.AsFragment()) Utils::AddOrMergeReward(mergedRewards, reward);
    for (const LootData& reward : rewards)
        if (const EquipmentData* equipment = reward.AsEquipment()) mergedRewards.emplace_back(*equipment);

    std::map<LootType, int64_t> tokenCounts;
    for (const LootData& reward : rewards)
        if (IsEventToken(reward.Type)) tokenCounts[reward.Type] += reward.GetIdOrAmount();
    for (auto& [token, count] : tokenCounts)
        if (count > 0) mergedRewards.emplace_back(token, count);
    return mergedRewards;
}
}  // namespace

std::vector<LootData> Utils::DrawRunRewards(const ZoneData& run, int completedLevels) {
    std::vector<LootData> rewards = GetLevelRewards(run, completedLevels);
    for (auto& [currency, amount] : run.Currency) rewards.emplace_back(currency, amount);
    AppendRewards(rewards, run.Equipment);
    AppendRewards(rewards, GetCollectedTokens(run));
    const bool hasWonNewHeroEvent = run.Zone == Constant::NewHeroModeZoneId && HasCompletedZone(run, completedLevels);
    if (hasWonNewHeroEvent) AppendRewards(rewards, Base::NewHeroMode[run.Difficulty].Prize);
    return DrawAndMergeRewards(rewards);
}

std::vector<LootData> Utils::DrawAndMergeRewards(const std::vector<LootData>& rewards) {
    constexpr EquipmentType lastFragmentSlot = EquipmentType::Ring;  // battles drop no fragments of necklaces
    std::vector<LootData> drawnRewards = RollRandomRewards(ReplaceDuplicatesWithResources(rewards), lastFragmentSlot);
    std::ranges::reverse(drawnRewards);  // the latest rewards come first
    return MergeBattleRewards(drawnRewards);
}
