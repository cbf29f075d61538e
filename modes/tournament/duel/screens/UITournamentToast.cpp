#include "modes/tournament/duel/screens/UITournamentToast.h"

#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "engine/world/ShowWhileHeld.h"

COMPONENT(UITournamentToast)

namespace {
// Seconds for banners that block input, and for banners that do not.
constexpr float readingDuration = 2, shortDuration = 1.5f;
}  // namespace

Routine UITournamentToast::ShowBanner(Object* banner, float duration) {
    Hold shown = ShowTemporarily(*banner);
    co_await Seconds(duration);
}

Routine UITournamentToast::ShowBlockingBanner(Object* banner, float duration) {
    passing.Kill();
    Hold blocked = ShowTemporarily(*blockRaycast);
    co_await ShowBanner(banner, duration);
}

void UITournamentToast::ShowNonBlockingBanner(Object& banner) { Run(passing, ShowBanner(&banner, shortDuration)); }

Routine UITournamentToast::EnterNewRound(int round) {
    roundNameText->SetTerm("Tournament/RoundName", {round});
    co_await ShowBlockingBanner(roundBand, readingDuration);
}

Routine UITournamentToast::StartCooldown() {
    for (int count = 3; count > 0; count--) {
        cooldownText->SetText(std::to_string(count));
        Sound::Play("click");
        co_await ShowBlockingBanner(&cooldownText->Owner(), 1);
    }
}

void UITournamentToast::ShowStartBattle() {
    Sound::Play("Tournament/tournament_startbattle");
    ShowNonBlockingBanner(*startBattleText);
    Run(PlaySwordAnimation());
}

Routine UITournamentToast::PlaySwordAnimation() {
    constexpr float seconds = 1.2f, degrees = 16, swelling = .35f;
    Hold shown = ShowTemporarily(*anim2SwordStartBattle);
    Pulse(*anim2SwordStartBattle, swelling);
    co_await Shake(*anim2SwordStartBattle, degrees, {.Seconds = seconds});
}

void UITournamentToast::ShowTieBreakBattle() { ShowNonBlockingBanner(*tiebreakBand); }

Routine UITournamentToast::EndRoundResult(TournamentRoundResult result) {
    resultText->SetTerm("Tournament/" + GetEnumName(result));
    co_await ShowBlockingBanner(resultBand, readingDuration);
}

Routine UITournamentToast::ShowMatchResult(TournamentRoundResult result) {
    effectWin->SetActive(result == TournamentRoundResult::Win);
    co_await EndRoundResult(result);
}

Routine UITournamentToast::ShowToast(std::string translationKey) {
    freeText->SetTerm(translationKey);
    co_await ShowBlockingBanner(freeBand, readingDuration);
}
