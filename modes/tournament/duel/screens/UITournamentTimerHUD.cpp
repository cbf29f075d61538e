#include "content/arena/Tournament.h"
#include "engine/screen/Text.h"
#include "engine/world/Tween.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "modes/shared/BattleClock.h"

namespace {
// Shows the remaining time of a round. It flashes in the final seconds, then shows that both heroes burn.
class UITournamentTimerHUD : public Component {
public:
    Text* timerLeftText = nullptr;
    Color burnTextColor;
    FIELDS(timerLeftText, burnTextColor)

private:
    void OnWake() override {
        Listen(On::EnterNewRoundTournament, &UITournamentTimerHUD::OnNewRound);
        Listen(On::UpdateHUDTimerTournament, &UITournamentTimerHUD::ShowSecondsLeft);
    }
    void OnNewRound(const TournamentConfigEntity& round) { ShowSecondsLeft(round.BattleTime); }

    void ShowSecondsLeft(int secondsLeft) {
        constexpr int finalSeconds = 9;
        flashing.Kill();
        if (secondsLeft < 1) ShowThatHeroesBurn();
        else if (secondsLeft <= finalSeconds) ShowFlashingTime(secondsLeft);
        else ShowTime(secondsLeft, white);
    }

    void ShowThatHeroesBurn() {
        timerLeftText->Tint = burnTextColor;
        timerLeftText->SetTerm("Tournament/Burn");
    }

    void ShowTime(int secondsLeft, Color color) {
        timerLeftText->Tint = color;
        timerLeftText->SetText(MathHelper::FormatMinutesAndSeconds(secondsLeft));
    }

    void ShowFlashingTime(int secondsLeft) {
        ShowTime(secondsLeft, burnTextColor);
        Run(flashing, FlashOnce());
    }

    Routine FlashOnce() {
        constexpr Vec enlargedScale{1.2f, 1.2f};
        co_await ScaleTo(timerLeftText->Owner(), enlargedScale, {.Seconds = .05f, .Times = 2, .BackAndForth = true});
        timerLeftText->Tint = white;
    }

    static constexpr Color white;

    RoutineHandle flashing;
};
COMPONENT(UITournamentTimerHUD);
}  // namespace
