#include "panels/dialogs/UIPower.h"

#include "engine/device/Language.h"
#include "framework/Texts.h"

COMPONENT(UIPower);

void UIPower::ShowPowerAndChange(int power, int change) {
    std::string text = "<color=#FFFFFF>" + Tr("Power") + ": " + MathExtension::Show(power) + "</color>";
    if (change > 0) text += " <color=#40FF85>(+" + std::to_string(change) + ")</color>";
    if (change < 0) text += " <color=#FF0000>(" + std::to_string(change) + ")</color>";
    txtPower->SetText(text);
    if (objBetter) objBetter->SetActive(change > 0);
    if (objWorse) objWorse->SetActive(change < 0);
}

void UIPower::Set(int newPower, int newChange, bool isAnimated, float finalPause, std::function<void()> onFinished) {
    animation.Kill();
    if (isAnimated) {
        Run(animation, CountTo(newPower, newChange, finalPause, std::move(onFinished)));
    } else {
        ShowPowerAndChange(newPower, newChange);
        Finish(newPower, newChange, onFinished);
    }
}

Routine UIPower::CountTo(int newPower, int newChange, float finalPause, std::function<void()> onFinished) {
    constexpr int stepCount = 15;
    constexpr double stepDuration = .05;  // seconds
    const int powerPerStep = (newPower - previousPower) / stepCount;
    const int changePerStep = (newChange - previousChange) / stepCount;
    for (int step = 1; step <= stepCount; step++) {
        ShowPowerAndChange(previousPower + step * powerPerStep, previousChange + step * changePerStep);
        co_await Seconds(stepDuration);
    }
    ShowPowerAndChange(newPower, newChange);
    co_await Seconds(finalPause);
    Finish(newPower, newChange, onFinished);
}

void UIPower::Finish(int newPower, int newChange, const std::function<void()>& onFinished) {
    previousPower = newPower;
    previousChange = newChange;
    if (onFinished) onFinished();
}
