#pragma once
#include "engine/screen/Text.h"
#include "engine/screen/TouchTransparent.h"
#include "panels/dialogs/UIPower.h"

// A short message that disappears by itself. Touches reach the controls below it.
class UIToast : public Component, public TouchTransparent {
public:
    Object* m_ObjContent = nullptr;
    Text* m_TxtContent = nullptr;
    UIPower* objPower = nullptr;
    FIELDS(m_ObjContent, m_TxtContent, objPower)

    // Shows a translated text for `minDuration` seconds. Explanations of more than 45 letters stay until players can
    // read them. Replaces the previous text.
    void Show(const std::string& text, float minDuration = 1);
    // Shows a translated text that says why the game refuses an action of the player, and plays a sound.
    void ShowRefusal(const std::string& text, float minDuration = 1);
    // Hides the toast if it still shows `text`.
    void HideIfShowing(const std::string& text);
    // Sets the number from which Power() starts to count.
    void Set(int previousPower);
    // Shows how the hero's power rises by `powerGain` to `newPower`, and hides the display afterwards. If `powerGain`
    // is 0 or negative, hides the display immediately. If `isAnimated` is false, updates the numbers without
    // opening the display.
    void Power(int newPower, int powerGain, bool isAnimated);
    // Shows how much the hero's power has grown from `previousPower`. Shows nothing if it has not grown.
    void ShowPowerGain(uint64_t previousPower);
    void HidePower() { objPower->Owner().SetActive(false); }
    bool IsTouchTransparent() const override { return true; }

private:
    void AnimatePowerGain(int newPower, int powerGain);
    Routine HideAfter(float delay);
    RoutineHandle hiding;
};
