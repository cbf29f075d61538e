#include "modes/tournament/duel/screens/UITournamentToast.h"

#include "engine/sound/Sound.h"

COMPONENT(UITournamentToast)

namespace {
constexpr float toRead = 2, inPassing = 1.5f;  // seconds
}

Routine UITournamentToast::Show(Object* banner, float seconds) {
    banner->SetActive(true);
    Hold shown([banner = Ref<Object>(banner)] {
        if (banner) banner->SetActive(false);
    });
    co_await Seconds(seconds);
}

void UITournamentToast::Pass(Object& banner) {
    passing.Kill();
    passing = Run(Show(&banner, inPassing));
}

Routine UITournamentToast::EnterNewRound(int round) {
    roundNameText->SetTerm("Tournament/RoundName", {round});
    co_await Show(&roundNameText->Owner(), toRead);
}

Routine UITournamentToast::StartCooldown() {
    for (int count = 3; count > 0; count--) {
        cooldownText->Set(std::to_string(count));
        Sound::Play("click");
        co_await Show(&cooldownText->Owner(), 1);
    }
}

void UITournamentToast::ShowStartBattle() {
    Sound::Play("Tournament/tournament_startbattle");
    Pass(*startBattleText);
}

void UITournamentToast::ShowTieBreakBattle() { Pass(*tiebreakText); }

Routine UITournamentToast::EndRoundResult(TournamentRoundResult result) {
    passing.Kill();
    resultText->SetTerm("Tournament/" + NameOf(result));
    co_await Show(&resultText->Owner(), toRead);
}

Routine UITournamentToast::EndMatchResult(TournamentRoundResult result) {
    effectWin->SetActive(result == TournamentRoundResult::Win);
    co_await EndRoundResult(result);
}

Routine UITournamentToast::ShowToast(std::string term) {
    passing.Kill();
    freeText->SetTerm(term);
    co_await Show(&freeText->Owner(), toRead);
}
