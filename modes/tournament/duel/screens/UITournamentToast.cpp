#include "modes/tournament/duel/screens/UITournamentToast.h"

#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "engine/world/ShowWhileHeld.h"

COMPONENT(UITournamentToast);

namespace {
// Seconds for banners that block input, and for banners that do not.
constexpr float readingDuration = 2, shortDuration = 1.5f;
}  // namespace

Routine UITournamentToast::ShowBanner(Object* banner, float duration) {
    const Hold visibleBanner = ShowTemporarily(*banner);
    co_await Seconds(duration);
}

Routine UITournamentToast::ShowBlockingBanner(Object* banner, float duration) {
    passing.Kill();
    const Hold inputBlock = ShowTemporarily(*blockRaycast);
    co_await ShowBanner(banner, duration);
}

void UITournamentToast::ShowNonBlockingBanner(Object& banner) { Run(passing, ShowBanner(&banner, shortDuration)); }

Routine UITournamentToast::EnterNewRound(int round) {
    roundNameText->SetTerm("Tournament/RoundName", {round});
    co_await ShowBlockingBanner(roundBand, readingDuration);
}

Routine UITournamentToast::StartCooldown() {
    constexpr float numberDuration = 1;  // seconds
    for (int secondsLeft = 3; secondsLeft > 0; secondsLeft--) {
        cooldownText->SetText(std::to_string(secondsLeft));
        Sound::Play("click");
        co_await ShowBlockingBanner(&cooldownText->Owner(), numberDuration);
    }
}

void UITournamentToast::ShowStartBattle() {
    Sound::Play("Tournament/tournament_startbattle");
    ShowNonBlockingBanner(*startBattleText);
    Run(PlaySwordAnimation());
}

Routine UITournamentToast::PlaySwordAnimation() {
    constexpr float duration = 1.2f;  // seconds
    constexpr float maxDegrees = 16;
    constexpr float growth = .35f;  // fraction of the normal size
    const Hold visibleSwords = ShowTemporarily(*anim2SwordStartBattle);
    Pulse(*anim2SwordStartBattle, growth);
    co_await Shake(*anim2SwordStartBattle, maxDegrees, {.Seconds = duration});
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
