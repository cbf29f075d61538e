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
    Hold shown = ShowWhileHeld(*banner);
    co_await Seconds(duration);
}

Routine UITournamentToast::ShowBlockingBanner(Object* banner, float duration) {
    passing.Kill();
    Hold blocked = ShowWhileHeld(*blockRaycast);
    co_await ShowBanner(banner, duration);
}

void UITournamentToast::ShowBannerBriefly(Object& banner) { Run(passing, ShowBanner(&banner, shortDuration)); }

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
    ShowBannerBriefly(*startBattleText);
    Run(ClashSwords());
}

Routine UITournamentToast::ClashSwords() {
    constexpr float seconds = 1.2f, degrees = 16, swelling = .35f;
    Hold shown = ShowWhileHeld(*anim2SwordStartBattle);
    Pulse(*anim2SwordStartBattle, swelling);
    co_await Shake(*anim2SwordStartBattle, degrees, {.Seconds = seconds});
}

void UITournamentToast::ShowTieBreakBattle() { ShowBannerBriefly(*tiebreakBand); }

Routine UITournamentToast::EndRoundResult(TournamentRoundResult result) {
    resultText->SetTerm("Tournament/" + NameOf(result));
    co_await ShowBlockingBanner(resultBand, readingDuration);
}

Routine UITournamentToast::EndMatchResult(TournamentRoundResult result) {
    effectWin->SetActive(result == TournamentRoundResult::Win);
    co_await EndRoundResult(result);
}

Routine UITournamentToast::ShowToast(std::string term) {
    freeText->SetTerm(term);
    co_await ShowBlockingBanner(freeBand, readingDuration);
}
