// Adds a script condition that checks how many event tokens the player has collected in a battle. The events are
// Halloween, Christmas and "New hero".
#include "battle/campaign/RunRewards.h"
#include "engine/script/Script.h"
#include "framework/Events.h"
#include "save/run/Zone.h"

namespace {
// The results of the last run. This is a copy, because the game clears the original when the run ends.
std::optional<ZoneData> lastRun;
const Subscription startSubscription = On::InitGame.Listen([] { lastRun.reset(); });
const Subscription victorySubscription = On::ShowWinGame.Listen([](const RunResult& result) { lastRun = result.Run; });
const Subscription defeatSubscription = On::LoseGame.Listen([](const RunResult& result) { lastRun = result.Run; });

ScriptResult CompareTokens(ScriptWords& words) {
    const std::string token = words.ReadNextText();
    const auto comparison = words.ReadComparison();
    const ZoneData& run = lastRun ? *lastRun : Live::Zone;
    if (token == "Pumpkin") return comparison.Check(run.Pumpkin);
    if (token == "ChristmasBox") return comparison.Check(run.ChristmasBox);
    if (token == "HeroMedal") return comparison.Check(run.HeroMedal);
    throw ScriptError{"there is no token " + token};
}
const ScriptCondition gathered("gathered TOKEN NUMBER",
                               "the tokens collected in the current or last run: Pumpkin, ChristmasBox or HeroMedal",
                               CompareTokens);
}  // namespace
