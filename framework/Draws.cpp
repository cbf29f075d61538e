#include "framework/Draws.h"

#include <numeric>

namespace {
// A draw's own little generator, so that every draw costs the stream one step, whatever it is made of.
class Draw {
public:
    explicit Draw(RandomStream& chance) {
        constexpr float seeds = 4294967296.f;  // as many as 32 bits can hold
        float seed = chance.NextFraction() * seeds + 1;
        state = seed < seeds ? uint32_t(seed) : UINT32_MAX;
        Bits();
    }
    uint32_t Bits() {
        uint32_t bits = state;
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return bits;
    }

private:
    uint32_t state;
};

// The first position whose sum reaches the drawn value.
template <class N>
int Reached(const std::vector<N>& sums, float drawn) {
    auto at = std::ranges::find_if(sums, [&](N sum) { return float(sum) >= drawn; });
    return at == sums.end() ? 0 : int(at - sums.begin());
}
}  // namespace

namespace MathExtension {

int Random(int from, int to, RandomStream& random) {
    if (from >= to) return from;
    uint64_t count = int64_t(to) - from + 1;
    return int(from + int64_t(Draw(random).Bits() * count >> 32));
}

float Random(float from, float to, RandomStream& random) {
    if (from >= to) return from;
    return from + (to - from) * (float(Draw(random).Bits() >> 9) / (1 << 23));
}

double Random(double from, double to, RandomStream& random) {
    if (from >= to) return from;
    Draw draw(random);
    uint64_t high = draw.Bits(), low = draw.Bits();
    return from + (to - from) * (double((high << 20) ^ low) / (uint64_t(1) << 52));
}

std::vector<float> ToRateArray(std::vector<float> weights) {
    std::partial_sum(weights.begin(), weights.end(), weights.begin());
    return weights;
}

std::vector<int> ToRateArray(std::vector<int> weights) {
    std::partial_sum(weights.begin(), weights.end(), weights.begin());
    return weights;
}

int RandomIndexRateArray(const std::vector<float>& sums, RandomStream& random) {
    return sums.empty() ? 0 : Reached(sums, Random(0.f, sums.back(), random));
}

int RandomIndexRateArray(const std::vector<int>& sums, RandomStream& random) {
    return sums.empty() ? 0 : Reached(sums, float(Random(0, sums.back(), random)));
}

}  // namespace MathExtension

namespace MathHelper {

int RandomWeightedIndex(const std::vector<float>& weights) {
    auto sums = MathExtension::ToRateArray(weights);
    return sums.empty() ? 0 : Reached(sums, PaidRandom().NextFraction() * sums.back());
}

int RandomWeightedIndex(const std::vector<int>& weights) {
    auto sums = MathExtension::ToRateArray(weights);
    return sums.empty() ? 0 : Reached(sums, float(PaidRandom().NextBelow(uint32_t(sums.back())) + 1));
}

}  // namespace MathHelper
