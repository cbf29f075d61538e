/*
 * Shows a spinning indicator, optionally for a limited time. Show begins with Hide, so that the
 * time limit of an earlier call cannot close the new display.
 */
#include "panels/UIWaitting.h"

#include "engine/Time.h"

COMPONENT(UIWaitting)

void UIWaitting::Show(float exit) {
    Hide();
    content->SetActive(true);
    handleRotate = Run(Rotate());
    // With 0 or less, the indicator stays until Hide is called.
    if (exit > 0) handleKill = Run(HideAfter(exit));
}

void UIWaitting::Hide() {
    handleRotate.Kill();
    handleKill.Kill();
    content->SetActive(false);
}

Routine UIWaitting::Rotate() {
    for (;; co_await NextStep()) progress->Rotation += speed * Time::Delta();
}

Routine UIWaitting::HideAfter(float seconds) {
    co_await Seconds(seconds);
    Hide();
}
