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
    while (made < numberShowAbility) co_await Choice();
    if (IsActive()) Hide();
}

Routine UIPickBatch::Choice() {
    isTaken = false;
    Show();
    for (auto* card : objAbility->AllBelow<UIAbilityItem>()) card->supportSupremeAbilityHUD->Show({});
    ShowCount();
    if (!isTimed) {
        co_await Until([this] { return isTaken && !IsActive(); });
        co_return;
    }
    objBtnCollect->SetActive(CollectsAll() && !hasCollected);
    objButtons->SetActive(objBtnCollect->IsOn());
    co_await Until([this] { return isTaken || !IsActive() || timeLeft <= 0; });
    hasCollected |= !IsActive();
    if (!IsActive()) co_return;
    if (!isTaken) {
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
    }
    if (std::exchange(isTaken, true)) return;
    made++;
    ShowCount();
    Picked();
}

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
