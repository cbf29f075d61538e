// The script condition `paid`, which checks what the player has won or lost in the arena. It repeats the rule of the
// game on purpose, so that a script fails if the game pays by another rule.
#include <fmt/format.h>

#include "app/workshop/scripts/FreeForAllScript.h"
#include "content/arena/Arena.h"
#include "engine/script/Script.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "save/Tuning.h"
#include "save/events/Tournament.h"
#include "save/player/User.h"

namespace {
// How an arena battle changes the player's medals and points. Negative values are losses.
struct ArenaResult {
    double MedalChange;
    int PointChange;
};

// The player wins medals and points in the first places, and loses them in all others. `place` counts from 1.
ArenaResult GetArenaResult(int place) {
    const bool isVictory = place <= PlaceMedal::MedalCount;
    const auto medals = double(Base::TopPvP[place - 1].Reward.at(0).AsCurrency()->Value);
    if (isVictory) return {.MedalChange = medals, .PointChange = Tuning().Tournament_VictoryPoint};
    return {.MedalChange = -medals, .PointChange = -Tuning().Tournament_DefeatPoint};
}

ScriptResult CheckArenaResult(ScriptWords& words) {
    const int place = GetPlayerPlace();
    const ArenaResult result = GetArenaResult(place);
    const double medalsBeforeBattle = words.ReadNextNumber();
    const double pointsBeforeBattle = words.ReadNextNumber();
    const auto currentMedals = double(Save::User.Currency[CurrencyType::Medal]);
    const int currentPoints = Save::Tournament.Point;
    const bool areMedalsCorrect = currentMedals == medalsBeforeBattle + result.MedalChange;
    const bool arePointsCorrect = currentPoints == pointsBeforeBattle + result.PointChange;
    return {.IsTrue = areMedalsCorrect && arePointsCorrect,
            .Actual = fmt::format("{} and {} for place {}", currentMedals, currentPoints, place)};
}
const ScriptCondition paid("paid MEDALS POINTS",
                           "a player who entered the arena with these values has been paid correctly for the place",
                           CheckArenaResult);
}  // namespace
