#include "modes/shared/UIPickBatch.h"

#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "framework/Texts.h"

COMPONENT(UIPickBatch, UISelectAbilityBase)

Routine UIPickBatch::Pick(int count, int seconds) {
    constexpr float autoPickRest = .5f;  // seconds between two picks by chance
    numberShowAbility = count;
    made = 0;
    timeSelectAbility = float(seconds);
    timeLeft = seconds > 0 ? std::optional(timeSelectAbility) : std::nullopt;
    objCountdown->SetActive(bool(timeLeft));
    bool mayCollect = bool(timeLeft);
    while (made < numberShowAbility) {
        Deal();
        objBtnCollect->SetActive(mayCollect && CollectsAll());
        co_await Until([this] { return HasTaken(); });
        if (HasCollectedAll()) {  // which is no pick
            mayCollect = false;
            continue;
        }
        made++;
        ShowCount();
        Picked();
        if (!timeLeft) co_await GoOn();
        if (TimeRanOut()) {
            objButtons->SetActive(false);
            co_await Seconds(autoPickRest);
        }
    }
    if (IsActive()) Hide();
}

void UIPickBatch::Deal() {
    objAbility->SetActive(false);  // the cards pop in, before a background that stays
    Show();
    for (UIAbilityItem* card : offered) card->supportSupremeAbilityHUD->Show({});
    ShowCount();
}

void UIPickBatch::ShowCount() { countAbilityPicked->SetTerm("Tournament/UI_PickedTxt", {made, numberShowAbility}); }

void UIPickBatch::Update() {
    if (!timeLeft || made == numberShowAbility) return;
    timeLeft = std::max(0.f, *timeLeft - Time::Delta());
    int seconds = int(std::ceil(*timeLeft));
    timeStartBattleText->Set(MathExtension::Show(TimeSpan::FromSeconds(seconds)));
    filledImageTimeStartBattle->Amount = *timeLeft / timeSelectAbility;
    if (TimeRanOut() && !HasTaken()) OnGet(*MathExtension::Random(offered));  // unless he is taking one
}

// After all that may have brought a way on in this step, or both buttons would be seen at once.
void UIPickBatch::LateUpdate() {
    continueInactiveBtn->SetActive(!timeLeft && !objBtnContinue->IsOn() && !objBtnCollect->IsOn());
}
