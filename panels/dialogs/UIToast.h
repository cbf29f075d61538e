#pragma once
#include "engine/screen/Text.h"
#include "engine/screen/TouchTransparent.h"
#include "panels/dialogs/UIPower.h"

// Tells something in passing. What lies under it hears the finger.
class UIToast : public Component, public TouchTransparent {
public:
    Object* m_ObjContent = nullptr;
    Text* m_TxtContent = nullptr;
    UIPower* objPower = nullptr;
    FIELDS(m_ObjContent, m_TxtContent, objPower)

    // Shows a finished text for so many seconds, or for as long as one reads it, in place of the one before.
    void Show(const std::string& text, float duration = 1);
    // Takes this text away early, if it is still there.
    void Hide(const std::string& text);
    // Remembers the power of the hero; Power then counts up to the new one.
    void Set(int power);
    // Counts up to a power that has grown by `gain`, and goes; nothing if it has not grown. Without `isShow` it only
    // remembers both.
    void Power(int power, int gain, bool visible);
    // Shows that the hero's power has grown since it was `before`; nothing if it has not.
    void ShowPowerGainSince(uint64_t previousPower);
    bool IsTouchTransparent() const override { return true; }

private:
    Routine HideAfter(float delay);
    RoutineHandle handle;
};
