#pragma once
#include "engine/world/Callback.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

// Offers cards several times in a row before a battle. With a time limit, the next cards appear as soon as the player
// has taken a card, and the remaining picks are random when the time is up. Without a time limit, the player can take a
// second card and then continues with a button. The player can collect all cards once, which does not count as a pick.
class UIPickBatch : public UISelectAbilityBase {
public:
    Text* countAbilityPicked = nullptr;
    Object* objCountdown = nullptr;
    Text* timeStartBattleText = nullptr;
    Image* filledImageTimeStartBattle = nullptr;
    Object* continueInactiveBtn = nullptr;  // visible until the player can continue
    FIELDS_AFTER(UISelectAbilityBase, countAbilityPicked, objCountdown, timeStartBattleText, filledImageTimeStartBattle,
                 continueInactiveBtn)

    Callback<> OnPicked;  // called after each pick

    // Offers cards `count` times. `timeLimit` is the total time for all picks in seconds; 0 = no limit.
    Routine OfferCards(int count, int timeLimit);
    // Returns the remaining time in seconds. Valid only after OfferCards() with a time limit.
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
