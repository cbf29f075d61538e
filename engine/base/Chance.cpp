#include "engine/base/Chance.h"

#include <openssl/rand.h>

#include <random>
#include <stdexcept>

// PCG32: a linear step whose state is never shown, only a turned and shortened mix of it.
uint32_t Chance::Bits() {
    uint64_t old = state;
    state = old * 6364136223846793005 + Step;
    auto mixed = uint32_t(((old >> 18) ^ old) >> 27);
    auto turn = uint32_t(old >> 59);
    return (mixed >> turn) | (mixed << (-turn & 31));
}

Vec Chance::InCircle() {
    Vec v;
    do v = {Fraction() * 2 - 1, Fraction() * 2 - 1};
    while (v.SqrLength() > 1);
    return v;
}

namespace {
uint64_t SystemSeed() {
    std::random_device system;
    return uint64_t(system()) << 32 | system();
}
}  // namespace

Chance& WorldChance() {
    static Chance chance(SystemSeed());
    return chance;
}

Chance& PaidChance() {
    static Chance chance(SystemSeed());
    return chance;
}

void SeedChance(uint64_t seed) {
    WorldChance() = Chance(seed);
    PaidChance() = Chance(~seed);
}

std::string SecretBytes(size_t count) {
    std::string bytes(count, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), int(count)) != 1)
        throw std::runtime_error("the system has no randomness to give");
    return bytes;
}
