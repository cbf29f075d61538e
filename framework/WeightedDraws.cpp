// Choices in which some results are more likely than others. Each index has a weight: of the weights 1, 0 and 3, the
// last one is drawn in three of four cases.
//
// All functions add up the weights, here to 1, 1 and 4. Then they draw a number up to the total. The result is the
// first index whose sum is at least this number: index 0 up to 1, and otherwise index 2.
#include "framework/Draws.h"

namespace {
// Returns 0 if all sums are smaller than the drawn number, which only happens if all weights are 0.
template <class N>
int FindIndexBySum(const std::vector<N>& sums, float drawnNumber) {
    const auto found = std::ranges::find_if(sums, [drawnNumber](N sum) { return float(sum) >= drawnNumber; });
    return found == sums.end() ? 0 : int(found - sums.begin());
}
}  // namespace

int MathExtension::DrawWeightedIndex(const std::vector<float>& weights, RandomStream& random) {
    if (weights.empty()) return 0;
    const std::vector<float> sums = AddUpWeights(weights);
    return FindIndexBySum(sums, random.NextFraction() * sums.back());
}

int MathExtension::DrawWeightedIndex(const std::vector<int>& weights, RandomStream& random) {
    if (weights.empty()) return 0;
    const std::vector<int> sums = AddUpWeights(weights);
    const uint32_t drawnNumber = random.NextIntBelow(uint32_t(sums.back())) + 1;  // from 1 to the total
    return FindIndexBySum(sums, float(drawnNumber));
}

int MathExtension::DrawIndexBySums(const std::vector<float>& weightSums, RandomStream& random) {
    if (weightSums.empty()) return 0;
    return FindIndexBySum(weightSums, Random(0.f, weightSums.back(), random));
}

int MathExtension::DrawIndexBySums(const std::vector<int>& weightSums, RandomStream& random) {
    if (weightSums.empty()) return 0;
    // The range includes 0, so index 0 is slightly more likely than its weight says. A correction
    // would change the balance of all battles.
    return FindIndexBySum(weightSums, float(Random(0, weightSums.back(), random)));
}
