#pragma once
#include "engine/screen/Button.h"
#include "engine/screen/Text.h"
#include "ui/tutorial/Spotlight.h"

// What the guide shows and says in one step of a tutorial.
struct Hint {
    std::string Term;
    Object* (*FindTarget)();               // asked at every step of the game: lists fill themselves late
    Object* (*FindLitObject)() = nullptr;  // what stands in the light, if that is more than the target
};

// The little moon who shows a new player around: her chat box, the hand, the spotlight, and the lock that keeps
// fingers and the back key from everything else. Nothing of the screens below is changed for it.
//
// She never locks a player in: while her target cannot be reached, as under a panel that came unasked, she soon steps
// aside, and is back as soon as it can.
class Guide : public Component {
public:
    Spotlight* spotlight = nullptr;
    Object* lock = nullptr;
    Box* spot = nullptr;  // lies over the target, and takes its taps for it
    Object* hand = nullptr;
    Box* boxChat = nullptr;
    Text* txtMessage = nullptr;
    Object* objTap2Continue = nullptr;
    FIELDS(spotlight, lock, spot, hand, boxChat, txtMessage, objTap2Continue)
    ACTIONS(OnDown, OnUp, OnClick, Tap2Continue)

    // Points at a button until the player has pressed it. The lock stays.
    Routine PointUntilPressed(Hint hint);
    // Shows something and talks about it, without a hand. The lock stays.
    void Explain(const Hint& hint);
    // Goes on with it until the player taps anywhere.
    Routine ExplainUntilTap(Hint hint);
    // Gives the screen and the back key back to the player.
    void ReturnControl();

    // A finger on the spot, and on the cover.
    void OnDown();
    void OnUp();
    void OnClick();
    void Tap2Continue() { isTapped = true; }

private:
    std::optional<Rect> FindReachableArea(Object* object);
    void ShowHand(const Rect& target);
    void ShowMessage(const std::string& term, const Rect& highlightedArea);
    void HideHint();
    void SetLocked(bool isLocked);

    Ref<Button> target;
    bool isTapped = false;
    Hold backButtonHold;
};
