#include "panels/dialogs/UIPower.h"

#include "engine/device/Language.h"
#include "framework/Texts.h"

COMPONENT(UIPower)

void UIPower::Set(int newPower, int change) {
    std::string text = "<color=#FFFFFF>" + Tr("Power") + ": " + MathExtension::Show(newPower) + "</color>";
    if (change > 0) text += "<color=#40FF85>(+" + std::to_string(change) + ")</color>";
    if (change < 0) text += "<color=#FF0000>(" + std::to_string(change) + ")</color>";
    txtPower->Set(text);
    if (objBetter) objBetter->SetActive(change > 0);
    if (objWorse) objWorse->SetActive(change < 0);
}

void UIPower::Set(int newPower, int change, bool isAnim, float delay, std::function<void()> callback) {
    handle.Kill();
    if (isAnim) {
        handle = Run(Animate(newPower, change, delay, std::move(callback)));
        return;
    }
    Set(power = newPower, than = change);
    if (callback) callback();
}

Routine UIPower::Animate(int toPower, int toThan, float delay, std::function<void()> callback) {
    constexpr int steps = 15;
    int powerStep = (toPower - power) / steps, thanStep = (toThan - than) / steps;
    for (int i = 1; i <= steps; i++) {
        Set(power + i * powerStep, than + i * thanStep);
        co_await Seconds(.05);
    }
    Set(toPower, toThan);
    co_await Seconds(delay);
    power = toPower;
    than = toThan;
    if (callback) callback();
}
