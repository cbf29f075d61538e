// Random numbers and weighted choices.
#include "framework/Draws.h"

#include <numeric>

namespace {
// A random generator for a single draw. Each draw advances the shared stream by one step, regardless of how many bits
// it needs.
class SingleDraw {
public:
    explicit SingleDraw(RandomStream& random) {
        constexpr float seeds = 4294967296.f;  // number of 32-bit seeds
        float seed = random.NextFraction() * seeds + 1;
        state = seed < seeds ? uint32_t(seed) : UINT32_MAX;
        NextBits();
    }
    // Returns the next number of a xorshift generator.
    uint32_t NextBits() {
        uint32_t bits = state;
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return bits;
    }

private:
    uint32_t state;
};

// Returns the first index whose cumulative weight reaches the drawn value, or 0 if none does.
template <class N>
int FindFirstReaching(const std::vector<N>& sums, float drawn) {
    auto found = std::ranges::find_if(sums, [&](N sum) { return float(sum) >= drawn; });
    return found == sums.end() ? 0 : int(found - sums.begin());
}
}  // namespace

namespace MathExtension {

int Random(int min, int max, RandomStream& random) {
    if (min >= max) return min;
    uint64_t count = int64_t(max) - min + 1;
    return int(min + int64_t(SingleDraw(random).NextBits() * count >> 32));
}

float Random(float min, float max, RandomStream& random) {
    if (min >= max) return min;
    return min + (max - min) * (float(SingleDraw(random).NextBits() >> 9) / (1 << 23));
}

double Random(double min, double max, RandomStream& random) {
    if (min >= max) return min;
    SingleDraw draw(random);
    uint64_t high = draw.NextBits(), low = draw.NextBits();
    return min + (max - min) * (double((high << 20) ^ low) / (uint64_t(1) << 52));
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
    return cumulativeWeights.empty()
               ? 0
               : FindFirstReaching(cumulativeWeights, Random(0.f, cumulativeWeights.back(), random));
}

int RandomIndexRateArray(const std::vector<int>& cumulativeWeights, RandomStream& random) {
    return cumulativeWeights.empty()
               ? 0
               : FindFirstReaching(cumulativeWeights, float(Random(0, cumulativeWeights.back(), random)));
}

}  // namespace MathExtension

namespace MathHelper {

int RandomWeightedIndex(const std::vector<float>& weights) {
    auto sums = MathExtension::ToRateArray(weights);
    return sums.empty() ? 0 : FindFirstReaching(sums, GetPurchaseRandomStream().NextFraction() * sums.back());
}

int RandomWeightedIndex(const std::vector<int>& weights) {
    auto sums = MathExtension::ToRateArray(weights);
    return sums.empty()
               ? 0
               : FindFirstReaching(sums, float(GetPurchaseRandomStream().NextIntBelow(uint32_t(sums.back())) + 1));
}

}  // namespace MathHelper
