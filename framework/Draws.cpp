// Random numbers and weighted choices.
#include "framework/Draws.h"

#include <numeric>

namespace {
// The random bits for a single number. Takes only one value from the shared stream, no matter how many bits the number
// needs, so that each draw advances the stream by exactly one step.
class RandomBits {
public:
    explicit RandomBits(RandomStream& random) {
        constexpr float seedCount = 4294967296.f;  // number of 32-bit seeds
        const float seed = random.NextFraction() * seedCount + 1;
        state = seed < seedCount ? uint32_t(seed) : UINT32_MAX;
        Next32();
    }
    // Returns the next 32 bits of a xorshift generator.
    uint32_t Next32() {
        const uint32_t bits = state;
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return bits;
    }

private:
    uint32_t state;
};

// Returns the first index whose cumulative weight is at least `drawnSum`, or 0 if `drawnSum` is too high. For example,
// the weights 1, 0 and 3 have the sums 1, 1 and 4. So a drawn number from 0 to 4 leads to index 0 up to 1, and
// otherwise to index 2.
template <class N>
int FindIndexBySum(const std::vector<N>& sums, float drawnSum) {
    const auto found = std::ranges::find_if(sums, [drawnSum](N sum) { return float(sum) >= drawnSum; });
    return found == sums.end() ? 0 : int(found - sums.begin());
}
}  // namespace

namespace MathExtension {

int Random(int min, int max, RandomStream& random) {
    if (min >= max) return min;
    const uint64_t count = int64_t(max) - min + 1;
    // Multiplying 32 random bits by `count` and dropping the lowest 32 bits gives a number from 0 to `count` - 1.
    return int(min + int64_t(RandomBits(random).Next32() * count >> 32));
}

float Random(float min, float max, RandomStream& random) {
    constexpr int precision = 23;  // bits of a float's fraction
    if (min >= max) return min;
    const uint32_t bits = RandomBits(random).Next32() >> (32 - precision);
    return min + (max - min) * (float(bits) / (1 << precision));
}

double Random(double min, double max, RandomStream& random) {
    constexpr int precision = 52;  // bits of a double's fraction
    if (min >= max) return min;
    RandomBits randomBits(random);
    const uint64_t high = randomBits.Next32(), low = randomBits.Next32();
    const uint64_t bits = (high << (precision - 32)) ^ low;
    return min + (max - min) * (double(bits) / (uint64_t(1) << precision));
}

std::vector<float> ToRateArray(std::vector<float> weightsToAccumulate) {
    std::partial_sum(weightsToAccumulate.begin(), weightsToAccumulate.end(), weightsToAccumulate.begin());
    return weightsToAccumulate;
}

std::vector<int> ToRateArray(std::vector<int> weightsToAccumulate) {
    std::partial_sum(weightsToAccumulate.begin(), weightsToAccumulate.end(), weightsToAccumulate.begin());
    return weightsToAccumulate;
}

int RandomIndexRateArray(const std::vector<float>& cumulativeWeights, RandomStream& random) {
    if (cumulativeWeights.empty()) return 0;
    return FindIndexBySum(cumulativeWeights, Random(0.f, cumulativeWeights.back(), random));
}

int RandomIndexRateArray(const std::vector<int>& cumulativeWeights, RandomStream& random) {
    if (cumulativeWeights.empty()) return 0;
    const int drawnSum = Random(0, cumulativeWeights.back(), random);  // includes 0, which favors index 0
    return FindIndexBySum(cumulativeWeights, float(drawnSum));
}

}  // namespace MathExtension

namespace MathHelper {

int RandomWeightedIndex(const std::vector<float>& weights) {
    if (weights.empty()) return 0;
    const std::vector<float> sums = MathExtension::ToRateArray(weights);
    return FindIndexBySum(sums, GetPurchaseRandomStream().NextFraction() * sums.back());
}

int RandomWeightedIndex(const std::vector<int>& weights) {
    if (weights.empty()) return 0;
    const std::vector<int> sums = MathExtension::ToRateArray(weights);
    const uint32_t drawnNumber = GetPurchaseRandomStream().NextIntBelow(uint32_t(sums.back()));
    return FindIndexBySum(sums, float(drawnNumber + 1));
}

}  // namespace MathHelper
