#include "panels/dialogs/UIWaitting.h"

#include "engine/base/Time.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"

COMPONENT(UIWaitting);

void UIWaitting::OnWake() {
    Listen(On::RewardedVideoAdOpen, &UIWaitting::OnAdOpen);
    Listen(On::RewardedVideoAdClose, &UIWaitting::OnAdClose);
}

void UIWaitting::Show(float duration) {
    Hide();
    content->SetActive(true);
    Run(rotating, RotateIcon(), Segment::Real);
    if (duration > 0) Run(hiding, HideAfter(duration));
}

void UIWaitting::Hide() {
    rotating.Kill();
    hiding.Kill();
    content->SetActive(false);
}

void UIWaitting::OnAdClose() {
    if (WaitCount == 0) Hide();
}

Routine UIWaitting::RotateIcon() {
    ScopedHold backButtonHold;
    if (auto* root = SceneRoot::GetCurrent()) backButtonHold = root->AndroidBackButton.Disable();
    while (true) {
        progress->Rotation += speed * Time::Step;
        co_await NextStep();
    }
}

Routine UIWaitting::HideAfter(float delay) {
    co_await Seconds(delay);
    Hide();
}
