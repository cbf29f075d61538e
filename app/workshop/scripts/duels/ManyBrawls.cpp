// Adds the script command `brawls`, which plays many arena battles.
#include <fmt/format.h>

#include "app/workshop/scripts/duels/WinCount.h"
#include "battle/fighters/Player.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "save/events/Tournament.h"

namespace {
// Plays an arena battle. Returns the player's place, counted from 1.
int PlayBrawl() {
    constexpr double maxDuration = 400;  // seconds
    bool isOver = false;
    const Subscription subscription = On::EndCDTime.Listen([&] { isOver = true; });
    Scenes::Load("Pvp");
    Script::WaitUntil([&] { return ScriptResult{.IsTrue = isOver, .Actual = ""}; }, maxDuration);
    if (!isOver) throw ScriptError{"an arena battle does not end"};
    const int rankFromZero = GetPlayer()->Top;
    return rankFromZero + 1;
}

// Plays several arena battles. Restores the player's points after each battle, because they determine the opponents.
void PlayBrawls(ScriptWords& words) {
    constexpr int lastWinningPlace = PlaceMedal::MedalCount;
    const int battleCount = int(words.ReadNextNumber());
    const TournamentSave initialTournament = Save::Tournament;
    int winCount = 0;
    std::string places;
    for (int i = 0; i < battleCount; i++) {
        const int place = PlayBrawl();
        if (place <= lastWinningPlace) winCount++;
        places += fmt::format(" {}", place);
        Save::Tournament = initialTournament;
    }
    fmt::print("won {} of {}; places{}\n", winCount, battleCount, places);
    SetWinCount(winCount);
}
const ScriptCommand brawls("brawls NUMBER", "lets the autopilot play arena battles, and prints the places", PlayBrawls);
}  // namespace
