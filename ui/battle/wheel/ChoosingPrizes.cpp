// Chooses the prizes of the lucky wheel when it opens: one for each slot, and the slots that the player will win.
#include "content/store/LuckyWheel.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "save/Loot.h"
#include "ui/battle/wheel/UILuckySpinWheel.h"

namespace {
constexpr int coinPileId = 6, diamondPileId = 7;  // IDs of the prizes that are displayed as a pile

SpinData CreatePrize(int tableRow) {
    const LuckyWheelEntity& entry = Base::LuckyWheel[tableRow];
    const LootData finalReward = Utils::RollRewardsWithoutDuplicates({entry.Reward}).front();
    const bool isPile = entry.Id == coinPileId || entry.Id == diamondPileId;
    return {.lootData = finalReward, .Id = tableRow, .isBigCurrency = isPile};
}

// Returns the prizes for all slots. The table defines how many slots contain the same prize.
std::vector<SpinData> CreatePrizes() {
    std::vector<SpinData> prizes;
    for (int tableRow = 0; tableRow < Base::LuckyWheel.size(); tableRow++) {
        const int slotCount = Base::LuckyWheel[tableRow].Amount;
        for (int i = 0; i < slotCount; i++) prizes.push_back(CreatePrize(tableRow));
    }
    return prizes;
}
}  // namespace

void UILuckySpinWheel::RollPrizeCount() {
    const std::vector<int>& possibleCounts = Constant::spinWheelCount;
    const std::vector<float>& probabilities = Constant::spinWheelCountRarity;
    numberSpin = possibleCounts[MathHelper::RandomWeightedIndex(probabilities)];
}

void UILuckySpinWheel::FillSlots() {
    prizes = CreatePrizes();
    MathExtension::Shuffle(prizes, GetPurchaseRandomStream());
    prizes.resize(slots.size());  // the table normally contains one prize for each slot
    for (size_t i = 0; i < slots.size(); i++) slots[i]->Init(prizes[i]);
}

void UILuckySpinWheel::RollWinningSlots() {
    winningSlots.clear();
    for (int i = 0; i < GetPrizeCount(); i++) {
        const int slot = RollWinningSlot();
        winningSlots.push_back(slot);
        prizes[slot].isPicked = true;
    }
}

// Randomly chooses a prize, and returns a random slot that contains this prize. Skips slots that were already chosen.
int UILuckySpinWheel::RollWinningSlot() const {
    const int prizeRow = RollPrizeTableRow();
    std::vector<int> candidates;
    for (int slot = 0; slot < int(prizes.size()); slot++) {
        const bool hasAlreadyWon = prizes[slot].isPicked;
        if (prizes[slot].Id == prizeRow && !hasAlreadyWon) candidates.push_back(slot);
    }
    return MathExtension::Random(candidates, GetPurchaseRandomStream());
}

// Randomly chooses a row of the prize table and returns its index. Skips prizes whose slots were all chosen before.
int UILuckySpinWheel::RollPrizeTableRow() const {
    std::vector<float> probabilities(Base::LuckyWheel.size());
    for (const SpinData& prize : prizes)
        if (!prize.isPicked) probabilities[size_t(prize.Id)] = Base::LuckyWheel[prize.Id].Rarity;
    return MathHelper::RandomWeightedIndex(probabilities);
}
