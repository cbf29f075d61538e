// Chooses the prizes of the lucky wheel when it opens. The table defines how often each prize is on the wheel, and the
// slots are then in random order. The prizes that the player will win are also chosen now, before the wheel turns.
#include "content/store/LuckyWheel.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "save/Loot.h"
#include "ui/battle/wheel/UILuckySpinWheel.h"

namespace {
// Returns how many prizes the player wins.
int RollPrizeCount() {
    const std::vector<int>& possibleCounts = Constant::spinWheelCount;
    const std::vector<float>& probabilities = Constant::spinWheelCountRarity;
    return possibleCounts[MathHelper::RandomWeightedIndex(probabilities)];
}

SpinData CreatePrize(int tableRow) {
    constexpr int chestOfCoins = 6, chestOfDiamonds = 7;  // IDs of the prizes that are displayed as a pile
    const LuckyWheelEntity& entry = Base::LuckyWheel[tableRow];
    const LootData finalReward = Utils::RollRewardsWithoutDuplicates({entry.Reward}).front();
    const bool isPile = entry.Id == chestOfCoins || entry.Id == chestOfDiamonds;
    return SpinData::Create(finalReward, tableRow, isPile);
}

// Returns a prize for each slot. The content check makes sure that the table fills all slots.
std::vector<SpinData> CreateShuffledPrizes() {
    std::vector<SpinData> prizes;
    for (int tableRow = 0; tableRow < Base::LuckyWheel.size(); tableRow++) {
        const int slotCount = Base::LuckyWheel[tableRow].Amount;
        for (int i = 0; i < slotCount; i++) prizes.push_back(CreatePrize(tableRow));
    }
    MathExtension::Shuffle(prizes, GetPurchaseRandomStream());
    return prizes;
}

// Randomly chooses a row of the table, by its probability. Skips rows whose prizes have all been won.
int RollTableRow(const std::vector<SpinData>& prizes) {
    std::vector<float> probabilities(Base::LuckyWheel.size());
    for (const SpinData& prize : prizes)
        if (!prize.IsWon()) probabilities[size_t(prize.TableRow())] = Base::LuckyWheel[prize.TableRow()].Rarity;
    return MathHelper::RandomWeightedIndex(probabilities);
}

// Randomly chooses a kind of prize, and then one of the slots that contain it. Skips slots that were already won.
int RollWinningSlot(const std::vector<SpinData>& prizes) {
    const int tableRow = RollTableRow(prizes);
    std::vector<int> candidates;
    for (int slot = 0; slot < int(prizes.size()); slot++)
        if (prizes[slot].TableRow() == tableRow && !prizes[slot].IsWon()) candidates.push_back(slot);
    return MathExtension::Random(candidates, GetPurchaseRandomStream());
}
}  // namespace

void UILuckySpinWheel::ChoosePrizes() {
    SetPrizeCount(RollPrizeCount());
    prizes = CreateShuffledPrizes();
    for (size_t i = 0; i < slots.size(); i++) slots[i]->Init(prizes[i]);
    winningSlots.clear();
    for (int i = 0; i < GetPrizeCount(); i++) {
        const int slot = RollWinningSlot(prizes);
        prizes[slot].MarkAsWon();
        winningSlots.push_back(slot);
    }
}
