#include "panels/dialogs/UIWaitting.h"

#include "engine/base/Time.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"

COMPONENT(UIWaitting)

void UIWaitting::OnWake() {
    Listen(On::RewardedVideoAdOpen, &UIWaitting::OnAd);
    Listen(On::RewardedVideoAdClose, &UIWaitting::OnAdEnd);
}

void UIWaitting::Show(float exit) {
    Hide();
    content->SetActive(true);
    Run(handleRotate, Rotate(), {}, Segment::Real);
    if (exit > 0) Run(handleKill, HideAfter(exit));
}

void UIWaitting::Hide() {
    handleRotate.Kill();
    handleKill.Kill();
    content->SetActive(false);
}

void UIWaitting::OnAdEnd() {
    if (Waits == 0) Hide();
}

Routine UIWaitting::Rotate() {
    Hold noWayBack;
    if (auto* root = SceneRoot::Current()) noWayBack = root->AndroidBackButton.TurnOff();
    for (;; co_await NextStep()) progress->Rotation += speed * Time::Step;
}

Routine UIWaitting::HideAfter(float seconds) {
    co_await Seconds(seconds);
    Hide();
}
