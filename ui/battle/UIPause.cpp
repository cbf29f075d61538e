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
    Ask("Title Confirm Home", BattleRules::S().CostOfLeaving, [] { On::Surrender.Post(); });
}

void UIPause::Replay() {
    Ask("Title Confirm Replay", "Des Confirm Replay", [] { On::Replay.Post(); });
}

void UIPause::Ask(const std::string& title, const std::string& description, std::function<void()> yes) {
    content->SetActive(false);
    Panel<UIConfirm>().OnShow(
        ConfirmType::YesNo, title, description, true,
        [this, yes] {
            Hide();
            yes();
        },
        [this] { content->SetActive(true); });
}

COMPONENT(UIPause, UIBackableView)
