// Short messages across the screen during a duel. The routines block input, and end when their message disappears. The
// other functions return at once: their message does not block input, and disappears by itself.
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
    const ScopedHold visibleBanner = ShowTemporarily(*banner);
    co_await Seconds(duration);
}

Routine UITournamentToast::ShowBannerAndBlockInput(Object* banner, float duration) {
    passing.Kill();
    const ScopedHold inputBlock = ShowTemporarily(*blockRaycast);
    co_await ShowBanner(banner, duration);
}

void UITournamentToast::ShowBannerBriefly(Object* banner) { Run(passing, ShowBanner(banner, shortDuration)); }

Routine UITournamentToast::EnterNewRound(int roundNumber) {
    roundNameText->SetTerm("Tournament/RoundName", {roundNumber});
    co_await ShowBannerAndBlockInput(roundBand, readingDuration);
}

Routine UITournamentToast::CountDownToFight() {
    constexpr float numberDuration = 1;  // seconds
    for (int secondsLeft = 3; secondsLeft > 0; secondsLeft--) {
        cooldownText->SetText(std::to_string(secondsLeft));
        Sound::Play("click");
        co_await ShowBannerAndBlockInput(&cooldownText->Owner(), numberDuration);
    }
}

void UITournamentToast::ShowStartBattle() {
    Sound::Play("Tournament/tournament_startbattle");
    ShowBannerBriefly(startBattleText);
    Run(PlaySwordAnimation());
}

Routine UITournamentToast::PlaySwordAnimation() {
    constexpr float duration = 1.2f;  // seconds
    constexpr float maxDegrees = 16;
    constexpr float growth = .35f;  // fraction of the normal size
    const ScopedHold visibleSwords = ShowTemporarily(*anim2SwordStartBattle);
    Pulse(*anim2SwordStartBattle, growth);
    co_await Shake(*anim2SwordStartBattle, maxDegrees, {.Seconds = duration});
}

void UITournamentToast::ShowTieBreakBattle() { ShowBannerBriefly(tiebreakBand); }

Routine UITournamentToast::ShowRoundResult(TournamentRoundResult roundResult) {
    resultText->SetTerm("Tournament/" + GetEnumName(roundResult));
    co_await ShowBannerAndBlockInput(resultBand, readingDuration);
}

Routine UITournamentToast::ShowDuelResult(TournamentRoundResult result) {
    effectWin->SetActive(result == TournamentRoundResult::Win);
    co_await ShowRoundResult(result);
}

Routine UITournamentToast::ShowToast(std::string translationKey) {
    freeText->SetTerm(translationKey);
    co_await ShowBannerAndBlockInput(freeBand, readingDuration);
}
