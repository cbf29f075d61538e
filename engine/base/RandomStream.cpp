/*
 * Draws repeatable numbers from a 64-bit state, and secure bytes from OpenSSL, which seeding does
 * not affect. Each draw advances its stream, so a run repeats only if it draws in the same order.
 */
#include "engine/base/RandomStream.h"

#include <openssl/rand.h>

#include <random>
#include <stdexcept>

// The PCG32 generator: a linear congruential step, and a permutation of the old state as output.
uint32_t RandomStream::Next32Bits() {
    uint64_t old = state;
    state = old * 6364136223846793005 + Increment;
    auto mixed = uint32_t(((old >> 18) ^ old) >> 27);
    auto rotation = uint32_t(old >> 59);
    // Rotates right by 0 to 31 bits. For a rotation of 3, the left shift is 29; for 0, the mask
    // makes it 0, because shifting by 32 is undefined.
    return (mixed >> rotation) | (mixed << (-rotation & 31));
}

Vec RandomStream::NextPointInUnitCircle() {
    Vec v;
    // Draws from the surrounding square until a point lies in the circle, so the number of draws
    // varies.
    do v = {NextFraction() * 2 - 1, NextFraction() * 2 - 1};
    while (v.SquaredLength() > 1);
    return v;
}

namespace {
uint64_t GetSystemSeed() {
    std::random_device system;
    return uint64_t(system()) << 32 | system();
}
}  // namespace

RandomStream& GetGameplayRandomStream() {
    static RandomStream stream(GetSystemSeed());
    return stream;
}

RandomStream& GetPurchaseRandomStream() {
    static RandomStream stream(GetSystemSeed());
    return stream;
}

void SeedRandomGenerators(uint64_t seed) {
    GetGameplayRandomStream() = RandomStream(seed);
    GetPurchaseRandomStream() = RandomStream(~seed);
}

std::string GenerateSecureRandomBytes(size_t byteCount) {
    std::string bytes(byteCount, '\0');
    // RAND_bytes() can also report failure as -1, so only 1 counts as success.
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), int(byteCount)) != 1)
        throw std::runtime_error("the system's random generator failed");
    return bytes;
}
