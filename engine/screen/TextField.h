#pragma once
#include "engine/screen/Touch.h"
#include "engine/screen/Visual.h"
#include "engine/world/Callback.h"

// An input field. It shows its value in the Text component of a child.
//
//     giftCode  inset w=600 h=90 TextField Longest=12
//       label   dark ''
class TextField : public Visual, public Touchable {
public:
    int MaxLength = 64;  // in characters
    Callback<> Changed;
    Callback<> Done;  // called when the player presses Enter
    FIELDS(StoredAs("Longest") = MaxLength, Changed, Done)

    std::string Value() const { return value + composition; }
    void SetValue(std::string text);

    // Returns the text field that was tapped last, or nullptr if it is hidden, covered or disabled.
    static TextField* GetFocused();
    void TypeText(std::string_view text);
    void EraseLastGlyph();
    // Shows text that an input method is still composing. The next TypeText() replaces this text.
    void SetComposition(std::string composingText);
    // Accepts the text that an input method is composing.
    static void CommitComposition();

    void OnFingerUp(const Finger&, bool isTap) override;
    void Draw(const Rect& area, bool isGrey) override;
    bool IsDrawnInFront() const override { return true; }

private:
    void UpdateText();
    std::string value, composition;
};
