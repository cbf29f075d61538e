#pragma once
#include "engine/world/Callback.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

// Several choices of cards in a row. Against a countdown each pick brings the next cards at once, and what is left when
// the time is up is picked by chance; all cards can be collected once, which is no pick. Without one, each choice ends
// with its button, after one more card for an ad. All heroes learn what they have picked after each choice.
class UIPickBatch : public UISelectAbilityBase {
public:
    Text* countAbilityPicked = nullptr;
    Object* objCountdown = nullptr;
    Text* timeStartBattleText = nullptr;
    Image* filledImageTimeStartBattle = nullptr;
    Object* continueInactiveBtn = nullptr;  // grey, until there is a way on
    FIELDS_AFTER(UISelectAbilityBase, countAbilityPicked, objCountdown, timeStartBattleText, filledImageTimeStartBattle,
                 continueInactiveBtn)

    Callback<> Picked;  // each of the picks

    // So many picks, within so many seconds; no limit for 0.
    Routine Pick(int count, int seconds);
    // The seconds that he did not need, of those he had.
    float TimeLeft() const { return *timeLeft; }

protected:
    void Update() override;
    void LateUpdate() override;

private:
    void Deal();
    void ShowCount();

    int numberShowAbility = 0, made = 0;
    float timeSelectAbility = 0;
};
