// Adds the script command `trace`, which prints checksums of a battle. They show whether two builds of the game
// simulate the battle identically, for example before and after an optimization.
#include <fmt/format.h>

#include "battle/fight/Human.h"
#include "engine/script/Script.h"

namespace {
// A checksum of a sequence of numbers (FNV-1a).
class Checksum {
public:
    template <class... Numbers>
    void Add(Numbers... numbers) {
        constexpr uint64_t prime = 1099511628211;
        ((checksum = (checksum ^ std::bit_cast<uint32_t>(numbers)) * prime), ...);
    }
    uint64_t Get() const { return checksum; }

private:
    uint64_t checksum = 14695981039346656037u;
};

uint64_t GetPositionChecksum(const std::vector<Human*>& fighters) {
    Checksum checksum;
    for (const Human* fighter : fighters) {
        const Point position = fighter->Owner().WorldPosition();
        checksum.Add(position.X, position.Y);
    }
    return checksum.Get();
}

uint64_t GetHealthChecksum(const std::vector<Human*>& fighters) {
    Checksum checksum;
    for (const Human* fighter : fighters) checksum.Add(fighter->Hp);
    return checksum.Get();
}

void PrintChecksums(ScriptWords& words) {
    const int duration = int(words.ReadNextNumber());
    for (int second = 1; second <= duration; second++) {
        Script::SimulateGame(1);
        const std::vector<Human*> fighters = World::GetScene().FindComponentsInChildren<Human>();
        fmt::print("{:4} s: {:4} fighters, places {:016x}, health {:016x}\n", second, fighters.size(),
                   GetPositionChecksum(fighters), GetHealthChecksum(fighters));
    }
}
const ScriptCommand trace("trace SECONDS",
                          "prints checksums of the positions and the health of all fighters after each second",
                          PrintChecksums);
}  // namespace
