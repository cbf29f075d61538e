#pragma once
#include "engine/world/Callback.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

// Offers cards several times in a row, before a battle. With a time limit, the next cards appear as soon as the player
// has taken one, and the remaining picks are random when the time is up. The player can collect all cards once, which
// does not count as a pick. Without a time limit, the player can take a second card and then continues with a button.
class UIPickBatch : public UISelectAbilityBase {
public:
    Text* countAbilityPicked = nullptr;
    Object* objCountdown = nullptr;
    Text* timeStartBattleText = nullptr;
    Image* filledImageTimeStartBattle = nullptr;
    Object* continueInactiveBtn = nullptr;  // shown until the player can continue
    FIELDS_AFTER(UISelectAbilityBase, countAbilityPicked, objCountdown, timeStartBattleText, filledImageTimeStartBattle,
                 continueInactiveBtn)

    Callback<> OnPicked;  // called after each pick

    // Offers cards `count` times. `timeLimit` is the time for all picks together in seconds; 0 = none.
    Routine OfferCards(int count, int timeLimit);
    // Returns the remaining time in seconds. Call it only after OfferCards() with a time limit.
    float GetTimeLeft() const { return *timeLeft; }

protected:
    void Update() override;
    void LateUpdate() override;

private:
    void DealCards();
    void ShowPickCount();

    int numberShowAbility = 0, pickCount = 0;
    float timeSelectAbility = 0;
};
