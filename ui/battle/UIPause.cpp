#include "ui/battle/UIPause.h"

#include "battle/fight/BattleRules.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIConfirm.h"

void UIPause::OnWake() {
    Listen(On::LoseGame, &UIPause::OnRunOver);
    Listen(On::ShowWinGame, &UIPause::OnRunOver);
}

void UIPause::Show() {
    if (IsActive()) return;
    btnReplay->SetActive(BattleRules::S().CanReplay);
    learntList->Show();
    UIBackableView::Show();
    if (BattleRules::S().PauseStopsBattle) pause = BattleRules::S().PauseWithClock();
}

void UIPause::Hide() {
    UIBackableView::Hide();
    pause.Release();
}

void UIPause::Home() {
    Ask("Confirm Home", [] { On::Surrender.Post(); });
}

void UIPause::Replay() {
    Ask("Confirm Replay", [] { On::Replay.Post(); });
}

void UIPause::Ask(const std::string& what, std::function<void()> yes) {
    content->SetActive(false);
    Panel<UIConfirm>().OnShow(
        ConfirmType::YesNo, "Title " + what, "Des " + what, true,
        [this, yes] {
            Hide();
            yes();
        },
        [this] { content->SetActive(true); });
}

COMPONENT(UIPause, UIBackableView)
