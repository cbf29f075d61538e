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
    static constexpr int lastSeconds = 9;

    void OnWake() override {
        Listen(On::EnterNewRoundTournament, &UITournamentTimerHUD::OnNewRound);
        Listen(On::UpdateHUDTimerTournament, &UITournamentTimerHUD::Show);
    }
    void OnNewRound(const TournamentConfigEntity& round) { Show(round.BattleTime); }

    void Show(int seconds) {
        flashing.Kill();
        timerLeftText->Tint = seconds <= lastSeconds ? burnTextColor : Color();
        if (seconds < 1) return timerLeftText->SetTerm("Tournament/Burn");
        timerLeftText->SetText(MathHelper::FormatMinutesAndSeconds(seconds));
        if (seconds <= lastSeconds) Run(flashing, Flash());
    }

    Routine Flash() {
        co_await ScaleTo(timerLeftText->Owner(), {1.2f, 1.2f}, {.Seconds = .05f, .Times = 2, .BackAndForth = true});
        timerLeftText->Tint = Color();
    }

    RoutineHandle flashing;
};
COMPONENT(UITournamentTimerHUD)
}  // namespace
