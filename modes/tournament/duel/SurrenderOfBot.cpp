// A bot that is much weaker than the player may surrender, as a human opponent would.
#include "engine/base/Log.h"
#include "framework/Draws.h"
#include "modes/tournament/duel/TournamentGameManager.h"
#include "modes/tournament/duel/screens/UITournamentToast.h"
#include "panels/SceneRoot.h"
#include "save/Tuning.h"

using enum TournamentRoundResult;

namespace {
float GetPower(const Hero& hero) {
    constexpr float damageWeight = 5;
    return hero.Dmg * damageWeight + hero.Hp;
}
}  // namespace

// Requires that the start abilities of both heroes are active, because abilities change a hero's power.
void TournamentGameManager::AllowWeakBotToSurrender() {
    const float powerDeficitPercentage = (1 - GetPower(*bot) / GetPower(*player)) * 100;
    botCanSurrender = powerDeficitPercentage > Tuning().Tournament_AutoSurrender_MaxLessPowerToSurrender;
    if (botCanSurrender) Log("BOT CAN SURRENDER !!!!!");
}

Routine TournamentGameManager::LetBotSurrenderAtRandomTime() {
    constexpr TournamentRoundResult playerResult = Win;
    const float delay = MathExtension::Random(Tuning().Tournament_AutoSurrender_TimeSurrender);
    co_await Seconds(delay);
    if (IsOver() || !RollBotSurrenderChance()) co_return;
    DecideDuel(playerResult);
    co_await GetPanel<UITournamentToast>().ShowToast("Tournament/Game_Surrender_Bot");
    ShowSurrender(playerResult);
    Run(ShowDuelResult());
}

// Decides at random whether the bot surrenders. The bot gets at most two chances to surrender: one in the first round,
// and one in a later round.
bool TournamentGameManager::RollBotSurrenderChance() {
    const bool isFirstRound = battleData.IsFirstRound();
    botCanSurrender = isFirstRound;
    const float surrenderPercentage = isFirstRound ? Tuning().Tournament_AutoSurrender_Percent_Round_1
                                                   : Tuning().Tournament_AutoSurrender_Percent_Round_2;
    return MathExtension::RollChance(surrenderPercentage / 100);
}
