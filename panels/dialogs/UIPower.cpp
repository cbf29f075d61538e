#include "panels/dialogs/UIPower.h"

#include "engine/device/Language.h"
#include "framework/Texts.h"

COMPONENT(UIPower);

void UIPower::ShowPower(int power, int powerChange) {
    std::string text = "<color=#FFFFFF>" + Tr("Power") + ": " + MathExtension::Show(power) + "</color>";
    if (powerChange > 0) text += " <color=#40FF85>(+" + std::to_string(powerChange) + ")</color>";
    if (powerChange < 0) text += " <color=#FF0000>(" + std::to_string(powerChange) + ")</color>";
    txtPower->SetText(text);
    if (objBetter) objBetter->SetActive(powerChange > 0);
    if (objWorse) objWorse->SetActive(powerChange < 0);
}

void UIPower::Set(int newPower, int powerChange, bool isAnimated, float finalPause, std::function<void()> onFinished) {
    animation.Kill();
    if (isAnimated) {
        Run(animation, AnimateToPower(newPower, powerChange, finalPause, std::move(onFinished)));
    } else {
        ShowPower(newPower, powerChange);
        StorePowerAndNotify(newPower, powerChange, onFinished);
    }
}

Routine UIPower::AnimateToPower(int newPower, int powerChange, float finalPause, std::function<void()> onFinished) {
    constexpr int stepCount = 15;
    constexpr double stepDuration = .05;  // seconds
    const int powerPerStep = (newPower - previousPower) / stepCount;
    const int changePerStep = (powerChange - previousChange) / stepCount;
    for (int step = 1; step <= stepCount; step++) {
        ShowPower(previousPower + step * powerPerStep, previousChange + step * changePerStep);
        co_await Seconds(stepDuration);
    }
    ShowPower(newPower, powerChange);
    co_await Seconds(finalPause);
    StorePowerAndNotify(newPower, powerChange, onFinished);
}

void UIPower::StorePowerAndNotify(int newPower, int powerChange, const std::function<void()>& onFinished) {
    previousPower = newPower;
    previousChange = powerChange;
    if (onFinished) onFinished();
}
