#include "app/workshop/scripts/duels/WinCount.h"

#include "engine/script/Script.h"

namespace {
int winCount = 0;

const ScriptCondition won("won NUMBER", "the number of victories in the last `duels` or `brawls`",
                          [](ScriptWords& words) { return words.ReadComparison().Check(double(winCount)); });
}  // namespace

void SetWinCount(int count) { winCount = count; }
