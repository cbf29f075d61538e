/*
 * Tests the random draws of each chest by counting the drawn rarities and comparing their shares
 * with the shares of the weights. One random stream with a fixed seed passes through all chests,
 * so the results are repeatable, but a chest's draws depend on the chests before it.
 */
#include "app/balance/ChestDraws.h"

#include <cmath>
#include <cstdio>

#include "content/progression/Chest.h"
#include "content/progression/Rarity.h"

namespace {
// Draws from the chest, and returns how often each rarity was drawn.
std::vector<int> CountDraws(const ChestEntity& chest, int drawCount, RandomStream& random) {
    std::vector<int> countsByRarity(chest.Rarity.size());
    for (int i = 0; i < drawCount; i++) countsByRarity[chest.Rarity.PickRandomIndex(random)]++;
    return countsByRarity;
}

// Draws many times from the chest. Prints and checks how often each rarity was drawn.
void TestDrawsFromChest(ConsistencyCheck& check, const ChestEntity& chest, RandomStream& random) {
    constexpr int drawCount = 100000;
    // An absolute difference in shares: a weight of 30 in a total of 100 expects 0.30, so 29,500
    // draws pass and 28,000 fail. Chance alone deviates by about 0.0016 at most (one standard
    // deviation), far below this limit.
    constexpr double tolerance = .01;
    const std::string chestName = GetEnumName(chest.Type);
    const std::vector<int> countsByRarity = CountDraws(chest, drawCount, random);
    for (int rarity = 0; rarity < chest.Rarity.size(); rarity++) {
        const std::string rarityName = GetEnumName(RarityEquipment(rarity));
        // Dividing by the sum lets the weights have any positive total.
        const double expectedShare = chest.Rarity[rarity] / chest.Rarity.Sum();
        // Without the conversion, the integer division would drop the fraction.
        const double drawnShare = double(countsByRarity[rarity]) / drawCount;
        std::printf("%-10s %-10s %6.2f%% %6.2f%%\n", chestName.c_str(), rarityName.c_str(), expectedShare * 100,
                    drawnShare * 100);
        check.Expect(std::abs(expectedShare - drawnShare) <= tolerance,
                     {.Table = "Chest", .Column = "Rarity", .Row = {{"Type", chest.Type}}},
                     "the code does not draw " + rarityName + " as often as the weight requires");
    }
}
}  // namespace

void PrintAndCheckChestDraws(ConsistencyCheck& check) {
    std::printf("\nchest      rarity      weight   drawn\n");
    constexpr int seed = 1;
    RandomStream random(seed);
    for (const ChestEntity& chest : Base::Chest) TestDrawsFromChest(check, chest, random);
}
