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

void PrintChecksums(ScriptWords& words) {
    int seconds = int(words.ReadNumber());
    for (int i = 1; i <= seconds; i++) {
        Script::SimulateGame(1);
        Checksum transforms, health;
        World::GetScene().ForEachInSubtree([&](Object& object) {
            if (object.IsActive())
                transforms.Add(object.Position.X, object.Position.Y, object.Rotation, object.Scale.X, object.Scale.Y);
        });
        auto fighters = World::GetScene().FindComponentsInChildren<Human>();
        for (const Human* fighter : fighters) health.Add(fighter->Hp);
        fmt::print("{:4} s: {:4} fighters, places {:016x}, health {:016x}\n", i, fighters.size(), transforms.Get(),
                   health.Get());
    }
}
const ScriptCommand trace("trace SECONDS", "prints checksums of all positions and health values after each second",
                          PrintChecksums);
}  // namespace
