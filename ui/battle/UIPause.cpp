#include "ui/battle/UIPause.h"

#include "battle/campaign/MainGameManager.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "save/run/Zone.h"
#include "ui/battle/MainGameScene.h"

void UIPause::Show() {
    if (IsActive) return;
    btnReplay->SetActive(Live::Zone.Zone < Constant::MaxZone);  // an event's run costs a ticket
    ultimateAbilityManager->Show();
    UIBackableView::Show();
    pause = MainGameManager::S()->Freeze(true);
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
    MainGameScene::S()->Confirm->OnShow(
        ConfirmType::YesNo, "Title " + what, "Des " + what, true,
        [this, yes] {
            Hide();
            yes();
        },
        [this] { content->SetActive(true); });
}

COMPONENT(UIPause, UIBackableView)
