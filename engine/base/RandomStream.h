#pragma once
#include <cstdint>
#include <string>

#include "engine/base/Geometry.h"

// A random number generator. The same seed produces the same sequence.
class RandomStream {
public:
    explicit RandomStream(uint64_t seed) : state(seed + Increment) { Next32Bits(); }

    // Returns 32 random bits.
    uint32_t Next32Bits();
    // Returns a number from 0 to 1, both included.
    float NextFraction() { return float(Next32Bits()) / 4294967295.f; }
    // Returns an integer from 0 to `limit` - 1, or 0 if `limit` is 0.
    uint32_t NextIntBelow(uint32_t limit) { return uint32_t(uint64_t(Next32Bits()) * limit >> 32); }
    // Returns a uniformly distributed point in the unit circle.
    Vec NextPointInUnitCircle();

private:
    static constexpr uint64_t Increment = 1442695040888963407;
    uint64_t state;
};

// Returns the random number generator for gameplay: spawns, hits, drops and cards.
RandomStream& GetGameplayRandomStream();
// Returns the random number generator for everything that players pay for. It is never reset during play, so players
// cannot influence the result.
RandomStream& GetPurchaseRandomStream();
// Seeds both global generators, so that a run can be repeated. Without this call, their seeds are random.
void SeedRandomGenerators(uint64_t seed);

// Returns cryptographically secure random bytes, for keys and IDs.
std::string GenerateSecureRandomBytes(size_t byteCount);
