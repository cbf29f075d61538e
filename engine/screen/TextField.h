#pragma once
#include "engine/screen/Touch.h"
#include "engine/screen/Visual.h"
#include "engine/world/Callback.h"

// Takes what the player writes, and shows it in the text below it.
//
//     giftCode  inset w=600 h=90 TextField Longest=12
//       label   dark ''
class TextField : public Visual, public Touchable {
public:
    int Longest = 64;  // signs
    Callback<> Changed;
    Callback<> Done;  // by the Enter key
    FIELDS(Longest, Changed, Done)

    std::string Value() const { return value + composed; }
    void SetValue(std::string text);

    // The one that was touched last, while a finger can still reach it; nothing if there is none.
    static TextField* GetFocused();
    void TypeText(std::string_view text);
    void EraseLastGlyph();
    // What an input method makes of the last letters so far; in the end it types it. Until then it can change.
    void SetComposition(std::string text);
    // Keeps that as it stands.
    static void CommitComposition();

    void OnUp(const Finger&, bool isTap) override;
    void Draw(const Rect& area, bool isGrey) override;
    bool IsDrawnInFront() const override { return true; }

private:
    void UpdateText();
    std::string value, composed;
};
