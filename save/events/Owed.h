#pragma once
#include "content/Loot.h"

// What a season still owes the player when it ends. The menu gives it to him when he next comes there.
namespace Owed {

void Add(const std::vector<LootData>& rewards);
// All of it; from now on nothing is owed.
std::vector<LootData> Take();

// The steps of a pass that he has reached and not claimed, with their premium side if that is his. They count as
// claimed from now on.
template <class Pass, class Steps>
void AddSteps(Pass& pass, const Steps& steps, int reached, bool hasPremium) {
    for (int step = pass.ReceivedFree + 1; step <= reached; step++) Add(steps[step].Free);
    for (int step = pass.ReceivedPremium + 1; hasPremium && step <= reached; step++) Add(steps[step].Premium);
    pass.ReceivedFree = pass.ReceivedPremium = reached;
}

}  // namespace Owed
