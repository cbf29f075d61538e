#include "panels/dialogs/UIWarning.h"

COMPONENT(UIWarning);

void UIWarning::OnWake() {
    Listen(On::WarningEnemy, &UIWarning::OnEnemyWarning);
    Listen(On::EndWarningEnemy, &UIWarning::Hide);
}

void UIWarning::Show() {
    content->SetActive(true);
    if (!autoHide) return;
    Run(hiding, HideAfterDelay());
}

void UIWarning::Hide() { content->SetActive(false); }

Routine UIWarning::HideAfterDelay() {
    co_await Seconds(2);
    Hide();
}
