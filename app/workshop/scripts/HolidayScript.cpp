// Script conditions for the runs of Halloween, Christmas and the new hero's event.
#include "battle/campaign/RunRewards.h"
#include "engine/script/Script.h"
#include "framework/Events.h"
#include "save/run/Zone.h"

namespace {
// A copy of the last run's results, because the game clears its own when the run ends.
std::optional<ZoneData> ended;
const Subscription begun = On::InitGame.Listen([] { ended.reset(); });
const Subscription won = On::ShowWinGame.Listen([](const RunResult& end) { ended = end.Run; });
const Subscription lost = On::LoseGame.Listen([](const RunResult& end) { ended = end.Run; });

ScriptResult Gathered(ScriptWords& words) {
    std::string token = words.ReadText();
    auto compare = words.ReadComparison();
    const ZoneData& run = ended ? *ended : Live::Zone;
    if (token == "Pumpkin") return compare(run.Pumpkin);
    if (token == "ChristmasBox") return compare(run.ChristmasBox);
    if (token == "HeroMedal") return compare(run.HeroMedal);
    throw ScriptError{"nobody gathers " + token};
}
const ScriptCondition gathered("gathered TOKEN NUMBER",
                               "the tokens collected in the current or last run: Pumpkin, ChristmasBox or HeroMedal",
                               Gathered);
}  // namespace
