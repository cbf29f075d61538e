// The cheats of battles: they end the lucky spin after a level, and decide a duel.
#include "app/workshop/developer/Cheats.h"
#include "modes/tournament/duel/TournamentGameManager.h"
#include "ui/battle/wheel/UILuckySpinWheel.h"

namespace {
bool CanSpinLuckyWheel() {
    const auto* wheel = World::Find<UILuckySpinWheel>();
    return wheel && wheel->IsActive() && wheel->spinButton->IsSelfActive();
}
void SkipLuckySpin() { World::Find<UILuckySpinWheel>()->Hide(); }

TournamentGameManager* FindDuel() { return TournamentGameManager::GetCurrent(); }
bool IsDuelOpen() { return FindDuel(); }
constexpr Human* NoKiller = nullptr;

// Both functions let a hero die, as if the other one had won.
void OnPlayerDead() { FindDuel()->GetPlayer().Die(NoKiller); }
void OnBotDead() { FindDuel()->GetBot().Die(NoKiller); }
}  // namespace

const CheatGroup LuckySpinCheats = {CanSpinLuckyWheel, {{"SkipWheel", "Skip the lucky spin", SkipLuckySpin}}};

const CheatGroup DuelCheats = {
    IsDuelOpen,
    {
        {"PlayerDead", "Defeat the player", OnPlayerDead},
        {"BotDead", "Defeat the bot", OnBotDead},
    },
};
