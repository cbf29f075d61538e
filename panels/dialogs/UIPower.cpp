#include "panels/dialogs/UIPower.h"

#include "engine/device/Language.h"
#include "framework/Texts.h"

COMPONENT(UIPower)

void UIPower::ShowPowerAndChange(int newPower, int newChange) {
    std::string text = "<color=#FFFFFF>" + Tr("Power") + ": " + MathExtension::Show(newPower) + "</color>";
    if (newChange > 0) text += " <color=#40FF85>(+" + std::to_string(newChange) + ")</color>";
    if (newChange < 0) text += " <color=#FF0000>(" + std::to_string(newChange) + ")</color>";
    txtPower->SetText(text);
    if (objBetter) objBetter->SetActive(newChange > 0);
    if (objWorse) objWorse->SetActive(newChange < 0);
}

void UIPower::Set(int newPower, int newChange, bool animated, float delay, std::function<void()> callback) {
    animation.Kill();
    if (animated) {
        Run(animation, AnimatePowerTo(newPower, newChange, delay, std::move(callback)));
        return;
    }
    power = newPower;
    change = newChange;
    ShowPowerAndChange(power, change);
    if (callback) callback();
}

Routine UIPower::AnimatePowerTo(int targetPower, int targetChange, float delay, std::function<void()> callback) {
    constexpr int steps = 15;
    int powerStep = (targetPower - power) / steps, changeStep = (targetChange - change) / steps;
    for (int i = 1; i <= steps; i++) {
        ShowPowerAndChange(power + i * powerStep, change + i * changeStep);
        co_await Seconds(.05);
    }
    ShowPowerAndChange(targetPower, targetChange);
    co_await Seconds(delay);
    power = targetPower;
    change = targetChange;
    if (callback) callback();
}
