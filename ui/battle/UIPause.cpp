#include "ui/battle/UIPause.h"

#include "battle/fight/BattleRules.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIConfirm.h"

void UIPause::OnWake() {
    Listen(On::LoseGame, &UIPause::OnRunEnded);
    Listen(On::ShowWinGame, &UIPause::OnRunEnded);
}

void UIPause::Show() {
    if (IsActive()) return;
    btnReplay->SetActive(BattleRules::GetCurrent().CanReplay);
    learntList->ShowLearntAbilities();
    UIBackableView::Show();
    if (BattleRules::GetCurrent().PauseStopsBattle) pause = BattleRules::GetCurrent().PauseGameTime();
}

void UIPause::Hide() {
    UIBackableView::Hide();
    if (!pause) return;
    Run(BattleRules::GetCurrent().WaitForPlayer());
    pause.Release();
}

void UIPause::Home() {
    AskForConfirmation("Title Confirm Home", BattleRules::GetCurrent().LeaveWarningTerm, [] { On::Surrender.Post(); });
}

void UIPause::Replay() {
    AskForConfirmation("Title Confirm Replay", "Des Confirm Replay", [] { On::Replay.Post(); });
}

void UIPause::AskForConfirmation(const std::string& title, const std::string& description,
                                 std::function<void()> onConfirmed) {
    auto closeAndConfirm = [this, onConfirmed] {
        Hide();
        onConfirmed();
    };
    auto showPanelAgain = [this] { content->SetActive(true); };
    content->SetActive(false);
    GetPanel<UIConfirm>().Ask(RedYesButton, title, description, closeAndConfirm, showPanelAgain);
}

COMPONENT(UIPause, UIBackableView);
