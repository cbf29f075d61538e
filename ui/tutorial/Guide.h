#pragma once
#include "engine/screen/Button.h"
#include "engine/screen/Text.h"
#include "ui/tutorial/Spotlight.h"

// An instruction that the guide shows in one step of a tutorial.
struct Hint {
    std::string Term;
    Object* (*FindTarget)();               // called continuously, because lists may create their rows late
    Object* (*FindLitObject)() = nullptr;  // object to highlight, if it is not the target itself
};

// Guides new players with a chat box, a pointing hand and a spotlight. Blocks all other touches and the back key. If
// the target cannot be reached, for example because a panel covers it, the guide is hidden until the target can be
// reached again.
class Guide : public Component {
public:
    Spotlight* spotlight = nullptr;
    Object* lock = nullptr;
    Box* spot = nullptr;     // covers the target and receives its taps
    Object* hand = nullptr;  // a child of `spot`
    Box* boxChat = nullptr;
    Text* txtMessage = nullptr;
    Object* objTap2Continue = nullptr;
    FIELDS(spotlight, lock, spot, hand, boxChat, txtMessage, objTap2Continue)
    ACTIONS(OnDown, OnUp, OnClick, Tap2Continue)

    // Points at a button until the player has pressed it. The screen stays locked afterwards.
    Routine PointAtButtonUntilPressed(Hint hint);
    // Highlights an object at its current position and explains it, without a hand. The screen stays locked afterwards.
    void HighlightAndExplain(const Hint& hint);
    // Highlights and explains an object until the player taps anywhere.
    Routine ShowExplanationUntilTap(Hint hint);
    // Hides the guide, and unlocks the screen and the back key.
    void HideAndUnlockInput();

    // The button that the player has to press is covered by `spot`. These functions pass on touches of `spot` to it.
    void OnDown();
    void OnUp();
    void OnClick();
    // Called when the player taps to continue. Ends ShowExplanationUntilTap().
    void Tap2Continue() { hasPlayerTapped = true; }

private:
    Box& TapArea() const { return *spot; }
    Object& InputBlocker() const { return *lock; }

    std::optional<Rect> FindTappableArea(Object* object);
    Box* FindBoxBehindGuide(Point pixel);
    // Points at the button of the hint. If the player cannot reach it now, hides the hint and returns false.
    bool PointAtButtonIfReachable(const Hint& hint);
    void PointHandAt(const Rect& buttonArea);
    void ShowMessage(const std::string& translationKey, const Rect& highlightedArea);
    void HideHint();
    void SetInputLocked(bool isLocked);

    Ref<Button> target;  // the button that the player has to press
    std::string shownTerm;
    bool hasPlayerTapped = false;  // set by OnClick() and Tap2Continue()
    ScopedHold backButtonHold;
};
