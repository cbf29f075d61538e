// What scripts say about the runs of Halloween, Christmas and the new hero's trial.
#include "battle/campaign/RunPay.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/script/Script.h"
#include "framework/Events.h"
#include "save/run/Zone.h"

namespace {
// The live record is emptied when a run ends.
std::optional<ZoneData> ended;
const Subscription begun = On::InitGame.Listen([] { ended.reset(); });
const Subscription won = On::ShowWinGame.Listen([](const RunEnd& end) { ended = end.Run; });
const Subscription lost = On::LoseGame.Listen([](const RunEnd& end) { ended = end.Run; });

ScriptAnswer Gathered(ScriptWords& words) {
    std::string token = words.Text();
    auto compare = words.Comparison();
    const ZoneData& run = ended ? *ended : Live::Zone;
    if (token == "Pumpkin") return compare(run.Pumpkin);
    if (token == "ChristmasBox") return compare(run.ChristmasBox);
    if (token == "HeroMedal") return compare(run.HeroMedal);
    throw ScriptFault{"nobody gathers " + token};
}
const ScriptQuestion gathered("gathered TOKEN NUMBER",
                              "in the run that is on, or has just ended: Pumpkin, ChristmasBox or HeroMedal", Gathered);

Enemy& Living(int id) {
    if (!Factory::S()) throw ScriptFault{"there is no battle"};
    for (Enemy* enemy : Factory::S()->Living())
        if (enemy->Entity->Id == id) return *enemy;
    throw ScriptFault{"no such enemy lives"};
}

void Wound(ScriptWords& words) {
    Enemy& enemy = Living(int(words.Number()));
    enemy.Hit({.Agent = ObjectTag::Hero, .Value = enemy.MaxHp * float(words.Number()), .Source = Player::S()});
}
const ScriptCommand wound("wound ID SHARE", "the player takes that share of an enemy's health: wound 32 .25", Wound);

ScriptAnswer Health(ScriptWords& words) {
    const Enemy& enemy = Living(int(words.Number()));
    return words.Comparison()(std::round(100 * enemy.Hp / enemy.MaxHp));
}
const ScriptQuestion health("health ID NUMBER", "that enemy has so many percent left: health 45 = 75", Health);
}  // namespace
