#include "panels/dialogs/UIPower.h"

#include "engine/device/Language.h"
#include "framework/Texts.h"

COMPONENT(UIPower);

void UIPower::ShowPowerAndChange(int newPower, int newChange) {
    std::string text = "<color=#FFFFFF>" + Tr("Power") + ": " + MathExtension::Show(newPower) + "</color>";
    if (newChange > 0) text += " <color=#40FF85>(+" + std::to_string(newChange) + ")</color>";
    if (newChange < 0) text += " <color=#FF0000>(" + std::to_string(newChange) + ")</color>";
    txtPower->SetText(text);
    if (objBetter) objBetter->SetActive(newChange > 0);
    if (objWorse) objWorse->SetActive(newChange < 0);
}

void UIPower::Set(int newPower, int newChange, bool isAnimated, float readingTime, std::function<void()> callback) {
    animation.Kill();
    if (isAnimated) {
        Run(animation, AnimatePowerTo(newPower, newChange, readingTime, std::move(callback)));
    } else {
        ShowPowerAndChange(newPower, newChange);
        power = newPower;
        change = newChange;
        if (callback) callback();
    }
}

Routine UIPower::AnimatePowerTo(int targetPower, int targetChange, float readingTime, std::function<void()> callback) {
    constexpr int stepCount = 15;
    constexpr double stepDuration = .05;  // seconds
    const int powerPerStep = (targetPower - power) / stepCount;
    const int changePerStep = (targetChange - change) / stepCount;
    for (int step = 1; step <= stepCount; step++) {
        ShowPowerAndChange(power + step * powerPerStep, change + step * changePerStep);
        co_await Seconds(stepDuration);
    }
    ShowPowerAndChange(targetPower, targetChange);
    co_await Seconds(readingTime);
    power = targetPower;
    change = targetChange;
    if (callback) callback();
}
