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

    // Shows a translated text for `duration` seconds, or longer if the player needs more time to read it. Replaces the
    // previous text.
    void Show(const std::string& text, float duration = 1);
    // Hides the toast if it still shows `text`.
    void Hide(const std::string& text);
    // Sets the initial value for the animation of the hero's power, see Power().
    void Set(int power);
    // Animates the display of the hero's power to `power`, then hides the display. If `visible` is false, only stores
    // the values for the next animation. Hides the display if `gain` is not positive.
    void Power(int power, int gain, bool visible);
    // Shows how much the hero's power has grown from `previousPower`. Shows nothing if it has not grown.
    void ShowPowerGainSince(uint64_t previousPower);
    bool IsTouchTransparent() const override { return true; }

private:
    Routine HideAfter(float delay);
    RoutineHandle hiding;
};
