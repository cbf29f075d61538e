#include "modes/shared/UIPickBatch.h"

#include "engine/base/Time.h"
#include "framework/Texts.h"
#include "ui/battle/choice/SupportUltimateAbilityHUD.h"

COMPONENT(UIPickBatch, UISelectAbilityBase)

namespace {
constexpr float autoPickRest = .5f;  // seconds between two picks by chance
}

void UIPickBatch::JoinRound(int count, int seconds) {
    Cancel();
    numberShowAbility = count;
    made = 0;
    isTimed = seconds > 0;
    hasCollected = false;
    timeLeft = timeSelectAbility = float(seconds);
    objCountdown->SetActive(isTimed);
    Run(batch, Batch());
}

void UIPickBatch::Cancel() {
    batch.Kill();
    if (IsActive()) Hide();
}

Routine UIPickBatch::Batch() {
    while (made < numberShowAbility) {
        Deal();
        if (isTimed) co_await AgainstTheClock();
        else co_await AtLeisure();
    }
    if (IsActive()) Hide();
}

void UIPickBatch::Deal() {
    isAnswered = false;
    Show();
    for (auto* card : objAbility->AllBelow<UIAbilityItem>()) card->ShowLifted({});
    ShowCount();
}

// Once he has answered he may look for one more card, until he goes on.
Routine UIPickBatch::AtLeisure() {
    co_await Until([this] { return isAnswered && !IsActive(); });
}

Routine UIPickBatch::AgainstTheClock() {
    objBtnCollect->SetActive(CollectsAll() && !hasCollected);
    objButtons->SetActive(objBtnCollect->IsOn());
    co_await Until([this] { return isAnswered || timeLeft <= 0; });
    if (!isAnswered) {
        PickAtRandom();
        co_await Seconds(autoPickRest);
    }
    objAbility->SetActive(false);  // the next cards pop in, before a background that stays
}

// One more card for an ad does not count.
void UIPickBatch::OnGetAbility() {
    if (isTimed) {
        objButtons->SetActive(false);
        for (auto* card : objAbility->AllBelow<UIAbilityItem>())
            if (card->Status() == AbilityItemStatus::Ads) card->Set(AbilityItemStatus::None);
    } else {
        ShowWayOn();
    }
    if (std::exchange(isAnswered, true)) return;
    made++;
    ShowCount();
    Picked();
}

void UIPickBatch::OnCollected() { hasCollected = isAnswered = true; }

void UIPickBatch::ShowCount() { countAbilityPicked->SetTerm("Tournament/UI_PickedTxt", {made, numberShowAbility}); }

void UIPickBatch::Update() {
    if (!IsPicking() || !isTimed) return;
    if (made < numberShowAbility) timeLeft = std::max(0.f, timeLeft - Time::Delta());
    int seconds = int(std::ceil(timeLeft));
    timeStartBattleText->Set(MathExtension::Show(TimeSpan::FromSeconds(seconds)));
    filledImageTimeStartBattle->Amount = timeLeft / timeSelectAbility;
}

// After all that may have brought a way on in this step, or both buttons would be seen at once.
void UIPickBatch::LateUpdate() {
    if (IsPicking()) continueInactiveBtn->SetActive(!objBtnContinue->IsOn() && !objBtnCollect->IsOn());
}
