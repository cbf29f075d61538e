// Random numbers between two limits. WeightedDraws.cpp contains choices in which some results are more likely.
#include "framework/Draws.h"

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
}  // namespace

int MathExtension::Random(int min, int max, RandomStream& random) {
    if (min >= max) return min;
    const uint64_t count = int64_t(max) - min + 1;
    // Multiplying 32 random bits by `count` and dropping the lowest 32 bits gives a number from 0 to `count` - 1.
    return int(min + int64_t(RandomBits(random).Next32() * count >> 32));
}

float MathExtension::Random(float min, float max, RandomStream& random) {
    constexpr int precision = 23;  // bits of a float's fraction
    if (min >= max) return min;
    const uint32_t bits = RandomBits(random).Next32() >> (32 - precision);
    return min + (max - min) * (float(bits) / (1 << precision));
}

double MathExtension::Random(double min, double max, RandomStream& random) {
    constexpr int precision = 52;  // bits of a double's fraction
    if (min >= max) return min;
    RandomBits randomBits(random);
    const uint64_t high = randomBits.Next32(), low = randomBits.Next32();
    const uint64_t bits = (high << (precision - 32)) ^ low;
    return min + (max - min) * (double(bits) / (uint64_t(1) << precision));
}
