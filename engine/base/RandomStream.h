#pragma once
#include <cstdint>
#include <string>

#include "engine/base/Geometry.h"

// A stream of random numbers. The same seed gives the same numbers again.
class RandomStream {
public:
    explicit RandomStream(uint64_t seed) : state(seed + Step) { NextBits(); }

    // 32 random bits.
    uint32_t NextBits();
    // From 0 to 1, both ends possible.
    float NextFraction() { return float(NextBits()) / 4294967295.f; }
    // A whole number from 0 up to, but not including, n; 0 where n is 0.
    uint32_t NextBelow(uint32_t limit) { return uint32_t(uint64_t(NextBits()) * limit >> 32); }
    // Anywhere in the circle of radius 1, each place as likely as any other.
    Vec NextPointInCircle();

private:
    static constexpr uint64_t Step = 1442695040888963407;
    uint64_t state;
};

// What the world draws from: crowds, hits, drops, cards.
RandomStream& WorldRandom();
// What the player pays for is drawn from here, so that no play, clock or restart can steer it. Nothing rewinds it.
RandomStream& PaidRandom();
// Starts both streams from one seed, so that a run can be repeated. Without it the system's own randomness does.
void SeedRandom(uint64_t seed);

// Bytes that nobody can guess, for keys and identities.
std::string MakeSecretBytes(size_t count);
