#pragma once
#include "engine/world/Callback.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

// Offers ability cards several times in a row. If there is a time limit, the remaining cards are picked at random when
// the time is up.
class UIPickBatch : public UISelectAbilityBase {
public:
    Text* countAbilityPicked = nullptr;
    Object* objCountdown = nullptr;
    Text* timeStartBattleText = nullptr;
    Image* filledImageTimeStartBattle = nullptr;
    Object* continueInactiveBtn = nullptr;  // disabled button, shown until the player can continue
    FIELDS_AFTER(UISelectAbilityBase, countAbilityPicked, objCountdown, timeStartBattleText, filledImageTimeStartBattle,
                 continueInactiveBtn)

    Callback<> OnPicked;  // called after each pick

    // Offers cards `choiceCount` times. `timeLimit` is the total time for all picks in seconds; 0 = no limit.
    Routine OfferAbilityCards(int choiceCount, int timeLimit);
    // Returns the remaining time in seconds. Valid only after OfferAbilityCards() with a time limit.
    float GetTimeLeft() const { return *timeLeft; }

protected:
    void LateUpdate() override;

private:
    Routine OfferCardsWithoutTimeLimit();
    Routine OfferCardsWithTimeLimit();
    bool IsBatchComplete() const { return pickCount >= RequiredPickCount(); }
    void ShowNextCards();
    Routine WaitForCardOrEndOfTime();
    Routine ShowRandomlyPickedCard();
    void CountPick();
    void ShowPickCount();
    void CountDown();
    Text& PickCountText() const { return *countAbilityPicked; }
    Text& TimeLeftText() const { return *timeStartBattleText; }
    Image& TimeLeftBar() const { return *filledImageTimeStartBattle; }
    int RequiredPickCount() const { return numberShowAbility; }
    float TotalTime() const { return timeSelectAbility; }
    // Starts counting the picks and the time. `timeLimit` is in seconds; 0 = no limit.
    void StartBatch(int requiredPickCount, int timeLimit);

    int numberShowAbility = 0;    // code uses RequiredPickCount()
    float timeSelectAbility = 0;  // time for all picks in seconds; 0 = no limit; code uses TotalTime()
    int pickCount = 0;            // picks so far
};
