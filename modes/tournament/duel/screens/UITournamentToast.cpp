#include "modes/tournament/duel/screens/UITournamentToast.h"

#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "engine/world/ShowWhileHeld.h"

COMPONENT(UITournamentToast)

namespace {
constexpr float toRead = 2, inPassing = 1.5f;  // seconds
}  // namespace

Routine UITournamentToast::Show(Object* banner, float seconds) {
    Hold shown = ShowWhileHeld(*banner);
    co_await Seconds(seconds);
}

Routine UITournamentToast::Block(Object* banner, float seconds) {
    passing.Kill();
    Hold blocked = ShowWhileHeld(*blockRaycast);
    co_await Show(banner, seconds);
}

void UITournamentToast::Pass(Object& banner) { Run(passing, Show(&banner, inPassing)); }

Routine UITournamentToast::EnterNewRound(int round) {
    roundNameText->SetTerm("Tournament/RoundName", {round});
    co_await Block(roundBand, toRead);
}

Routine UITournamentToast::StartCooldown() {
    for (int count = 3; count > 0; count--) {
        cooldownText->SetText(std::to_string(count));
        Sound::Play("click");
        co_await Block(&cooldownText->Owner(), 1);
    }
}

void UITournamentToast::ShowStartBattle() {
    Sound::Play("Tournament/tournament_startbattle");
    Pass(*startBattleText);
    Run(ClashSwords());
}

Routine UITournamentToast::ClashSwords() {
    constexpr float seconds = 1.2f, degrees = 16, swelling = .35f;
    Hold shown = ShowWhileHeld(*anim2SwordStartBattle);
    Pulse(*anim2SwordStartBattle, swelling);
    co_await Shake(*anim2SwordStartBattle, degrees, {.Seconds = seconds});
}

void UITournamentToast::ShowTieBreakBattle() { Pass(*tiebreakBand); }

Routine UITournamentToast::EndRoundResult(TournamentRoundResult result) {
    resultText->SetTerm("Tournament/" + NameOf(result));
    co_await Block(resultBand, toRead);
}

Routine UITournamentToast::EndMatchResult(TournamentRoundResult result) {
    effectWin->SetActive(result == TournamentRoundResult::Win);
    co_await EndRoundResult(result);
}

Routine UITournamentToast::ShowToast(std::string term) {
    freeText->SetTerm(term);
    co_await Block(freeBand, toRead);
}
