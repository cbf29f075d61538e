#include "panels/dialogs/UIPower.h"

#include "engine/device/Language.h"
#include "framework/Texts.h"

COMPONENT(UIPower)

void UIPower::Write(int newPower, int newChange) {
    std::string text = "<color=#FFFFFF>" + Tr("Power") + ": " + MathExtension::Show(newPower) + "</color>";
    if (newChange > 0) text += " <color=#40FF85>(+" + std::to_string(newChange) + ")</color>";
    if (newChange < 0) text += " <color=#FF0000>(" + std::to_string(newChange) + ")</color>";
    txtPower->SetText(text);
    if (objBetter) objBetter->SetActive(newChange > 0);
    if (objWorse) objWorse->SetActive(newChange < 0);
}

void UIPower::Set(int newPower, int newChange, bool isAnim, float delay, std::function<void()> callback) {
    handle.Kill();
    if (isAnim) {
        Run(handle, Animate(newPower, newChange, delay, std::move(callback)));
        return;
    }
    power = newPower;
    change = newChange;
    Write(power, change);
    if (callback) callback();
}

Routine UIPower::Animate(int toPower, int toChange, float delay, std::function<void()> callback) {
    constexpr int steps = 15;
    int powerStep = (toPower - power) / steps, changeStep = (toChange - change) / steps;
    for (int i = 1; i <= steps; i++) {
        Write(power + i * powerStep, change + i * changeStep);
        co_await Seconds(.05);
    }
    Write(toPower, toChange);
    co_await Seconds(delay);
    power = toPower;
    change = toChange;
    if (callback) callback();
}
