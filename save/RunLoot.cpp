// Calculates what the player receives at the end of a campaign battle: the rewards of all completed levels, and
// everything that the player has picked up. DrawAndMergeRewards() then decides random rewards and adds up equal ones,
// so that the result screen shows a short list.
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

// Returns how many tokens the player receives for each collected token. This depends on the difficulty of the event's
// own battles. Campaign battles, which can drop tokens too, have no difficulty and count as easy.
template <class Modes>
int GetTokenFactor(const Modes& eventModes, Difficulty difficulty) {
    const auto* mode = eventModes.Find(difficulty);
    return mode ? mode->DropMul : eventModes[Difficulty::Easy].DropMul;
}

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
    return tokens;
}

// Returns the prize of the new-hero event if the player has completed the event's zone, otherwise an empty list.
std::vector<LootData> GetNewHeroPrize(const ZoneData& run, int completedLevels) {
    const bool isNewHeroEvent = run.Zone == Constant::NewHeroModeZoneId;
    const bool isZoneCompleted = completedLevels >= int(Base::Zone[run.Zone].Level.size());
    return isNewHeroEvent && isZoneCompleted ? Base::NewHeroMode[run.Difficulty].Prize : std::vector<LootData>();
}

// Whether this is a token that battles can grant. Medals for titans are part of the rewards of other battles, which
// also use DrawAndMergeRewards().
bool IsEventToken(LootType type) {
    using enum LootType;
    return type == Pumpkin || type == ChristmasBox || type == MedalTitan || type == MedalHeroMode;
}

// Adds up amounts of the same currency, fragment or event token. Battles do not grant heroes and pets, so the result
// does not contain them.
std::vector<LootData> MergeBattleRewards(const std::vector<LootData>& rewards) {
    std::vector<LootData> currencies, fragments, equipment;
    std::map<LootType, int64_t> tokenCounts;
    for (const LootData& reward : rewards) {
        if (reward.AsCurrency()) Utils::AddOrMergeReward(currencies, reward);
        else if (reward.AsFragment()) Utils::AddOrMergeReward(fragments, reward);
        else if (reward.AsEquipment()) equipment.emplace_back(*reward.AsEquipment());
        else if (IsEventToken(reward.Type)) tokenCounts[reward.Type] += reward.GetIdOrAmount();
    }
    std::vector<LootData> mergedRewards = currencies;
    AppendRewards(mergedRewards, fragments);
    AppendRewards(mergedRewards, equipment);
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
    AppendRewards(rewards, GetNewHeroPrize(run, completedLevels));
    return DrawAndMergeRewards(rewards);
}

std::vector<LootData> Utils::DrawAndMergeRewards(const std::vector<LootData>& rewards) {
    constexpr EquipmentType lastFragmentSlot = EquipmentType::Ring;  // battles drop no random fragments of necklaces
    std::vector<LootData> drawnRewards = RollRandomRewards(ReplaceDuplicatesWithResources(rewards), lastFragmentSlot);
    std::ranges::reverse(drawnRewards);  // the result screen shows the latest rewards first
    return MergeBattleRewards(drawnRewards);
}
