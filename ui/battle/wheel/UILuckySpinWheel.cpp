#include "ui/battle/wheel/UILuckySpinWheel.h"

#include "content/store/LuckyWheel.h"
#include "engine/world/Tween.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "save/Loot.h"
#include "save/Tuning.h"
#include "save/store/LuckyWheel.h"

namespace {
constexpr int coinPileId = 6, diamondPileId = 7;    // IDs of the prizes that are displayed as a pile
constexpr int greatWinCount = 5;                    // minimum number of prizes for a great win
constexpr float idleSpeed = -16, spinSpeed = -400;  // speed of the disc, in degrees per second
constexpr double lightStepDuration = .1;            // seconds between two steps of the moving lights
}  // namespace

void UILuckySpinWheel::OnWake() {
    slots = items->FindComponentsInChildren<UISpinWheelRewardItem>();
    audioSource = &Owner().AddComponent<AudioSource>();
    content->SetActive(false);
}

void UILuckySpinWheel::Show() {
    On::PauseAudioGame.Post();
    Sound::Play("LuckyWheel/lucky-wheel-appear-reward");
    numberSpin = Constant::spinWheelCount[MathHelper::RandomWeightedIndex(Constant::spinWheelCountRarity)];
    litSlot = 0;
    UIView::Show();
    spinButton->SetActive(true);
    tapToContinueButton->SetActive(false);
    objPrizes->SetActive(false);
    disc->Speed = idleSpeed;
    FillSlots();
    ChooseWinningSlots();
    Run(ShowSlots());
}

void UILuckySpinWheel::Hide() {
    UIView::Hide();
    On::ResumeAudioGame.Post();
}

void UILuckySpinWheel::FillSlots() {
    prizes.clear();
    int row = 0;
    for (const LuckyWheelEntity& kind : Base::LuckyWheel) {
        bool isBig = kind.Id == coinPileId || kind.Id == diamondPileId;
        for (int i = 0; i < kind.Amount; i++)
            prizes.push_back({Utils::DetermineFinalRewards({kind.Reward}).front(), row, isBig});
        row++;
    }
    MathExtension::Shuffle(prizes, GetPurchaseRandom());
    prizes.resize(slots.size());
    for (size_t i = 0; i < slots.size(); i++) slots[i]->Init(prizes[i]);
}

// Selects the winning slots. For each prize, draws a type by its weight, and then a random slot with this type.
void UILuckySpinWheel::ChooseWinningSlots() {
    winners.clear();
    for (int i = 0; i < numberSpin; i++) {
        std::vector<float> weights(Base::LuckyWheel.size());
        for (const SpinData& prize : prizes)
            if (!prize.isPicked) weights[size_t(prize.Id)] = Base::LuckyWheel[prize.Id].Rarity;
        int kind = MathHelper::RandomWeightedIndex(weights);
        std::vector<int> candidates;
        for (int slot = 0; slot < int(prizes.size()); slot++)
            if (!prizes[slot].isPicked && prizes[slot].Id == kind) candidates.push_back(slot);
        winners.push_back(MathExtension::Random(candidates, GetPurchaseRandom()));
        prizes[winners.back()].isPicked = true;
    }
}

// Reveals the slots in several steps. Each step reveals four slots that are evenly spaced around the wheel.
Routine UILuckySpinWheel::ShowSlots() {
    for (auto* slot : slots) slot->Owner().Scale = {0, 0};
    constexpr size_t slotsPerStep = 4;
    size_t stepCount = slots.size() / slotsPerStep;
    for (size_t step = 0; step < stepCount; step++) {
        for (size_t index = step; index < slots.size(); index += stepCount)
            ScaleTo(slots[index]->Owner(), {1, 1}, {.2f, Ease::OutBack});
        co_await Seconds(.1);
    }
}

std::vector<LootData> UILuckySpinWheel::GetPrizes() const {
    std::vector<LootData> won;
    if (!IsActive()) return won;
    for (int slot : winners) won.push_back(prizes[slot].lootData);
    return won;
}

void UILuckySpinWheel::StartSpinOnClicked() {
    spinButton->SetActive(false);
    disc->Speed = spinSpeed;
    Run(spinning, SpinToPrizes());
    if (Save::LuckyWheel.IncreSpinCount() >= uint64_t(Tuning().LuckyWheel_SpinCountUnlockSkip))
        Run(offeringSkip, ShowSkipButton());
}

Routine UILuckySpinWheel::SpinToPrizes() {
    float timeLeft = Tuning().LuckyWheel_TimeMaxSpin;
    coin_fly_eff->Play();
    if (numberSpin > 1) co_await AnnouncePrizeCount();
    audioSource->Play("LuckyWheel/lucky-wheel-spin", true, .6f);
    for (int i = 0; i < numberSpin; i++) {
        float fastDuration = numberSpin == 1 ? timeLeft : MathExtension::Random(.5f, std::max(.5f, timeLeft));
        timeLeft -= fastDuration;
        while (fastDuration > 0) {
            co_await MoveLightToNextSlot();
            fastDuration -= timeBtwSwapItemSpin;
        }
        while (!prizes[litSlot].isPicked) co_await MoveLightToNextSlot();
        StopAtSlot(litSlot);
    }
    co_await ShowResult();
}

// Moves the highlight to the next slot that is not marked as won.
Routine UILuckySpinWheel::MoveLightToNextSlot() {
    slots[litSlot]->SetActiveHighLight(false);
    do {
        litSlot = (litSlot + 1) % int(slots.size());
    } while (!slots[litSlot]->CanPickItem());
    slots[litSlot]->PlaySparks(numberSpin >= greatWinCount);
    co_await Seconds(timeBtwSwapItemSpin);
}

void UILuckySpinWheel::StopAtSlot(int slot) {
    Sound::Play("LuckyWheel/lucky-wheel-appear");
    slots[slot]->SetPickItem();
}

// Announces the number of prizes if there are several.
Routine UILuckySpinWheel::AnnouncePrizeCount() {
    txtPrizes->SetTerm("{0} prizes!", {numberSpin});
    objPrizes->SetActive(true);
    audioSource->Play("LuckyWheel/lucky-wheel-intro", true);
    float seconds = Tuning().LuckyWheel_TimeMaxSpin;
    if (numberSpin >= greatWinCount) {
        firework_ui_eff->Play();
        co_await BlinkLights(3);
        co_await SweepLights(seconds);
    } else {
        co_await RunLights(numberSpin, seconds);
    }
    SetLitSlots({});
}

Routine UILuckySpinWheel::BlinkLights(int blinkCount) {
    for (int i = 0; i < 2 * blinkCount; i++) {
        for (auto* slot : slots) slot->SetActiveHighLight(i % 2 == 0);
        co_await Seconds(.25);
    }
}

// Moves `lightCount` highlights around the wheel.
Routine UILuckySpinWheel::RunLights(int lightCount, float duration) {
    int slotCount = int(slots.size());
    for (int step = 0; float(step) * float(lightStepDuration) < duration; step++) {
        SetLitSlots({});
        for (int light = 0; light < lightCount; light++) {
            int slot = (step + light * slotCount / lightCount) % slotCount;
            slots[slot]->SetActiveHighLight(true);
        }
        co_await Seconds(lightStepDuration);
    }
}

// Repeatedly moves two highlights from the bottom to the top of the wheel, one on each side.
Routine UILuckySpinWheel::SweepLights(float duration) {
    constexpr int bottomSlot = 10, topSlot = 3;
    constexpr int maxHeight = bottomSlot - topSlot;
    int slotCount = int(slots.size());
    for (int step = 0; float(step) * float(lightStepDuration) < duration; step++) {
        int height = step % (maxHeight + 1);
        SetLitSlots({bottomSlot - height, (bottomSlot + 1 + height) % slotCount});
        co_await Seconds(lightStepDuration);
    }
}

void UILuckySpinWheel::SetLitSlots(std::initializer_list<int> litSlots) {
    for (auto* slot : slots) slot->SetActiveHighLight(false);
    for (int slot : litSlots) slots[slot]->SetActiveHighLight(true);
}

Routine UILuckySpinWheel::ShowSkipButton() {
    co_await Seconds(2);
    tapToContinueButton->SetActive(spinning.IsRunning());
}

void UILuckySpinWheel::SkipSpinOnClicked() {
    tapToContinueButton->SetActive(false);
    Run(spinning, SkipToResult());
}

Routine UILuckySpinWheel::SkipToResult() {
    SetLitSlots({});
    for (int slot = 0; slot < int(slots.size()); slot++) {
        bool isUnrevealedPrize = prizes[slot].isPicked && slots[slot]->CanPickItem();
        if (!isUnrevealedPrize) continue;
        StopAtSlot(slot);
        co_await Seconds(.1);
    }
    co_await Seconds(1);
    co_await ShowResult();
}

Routine UILuckySpinWheel::ShowResult() {
    disc->Speed = idleSpeed;
    coin_fly_eff->Stop();
    audioSource->Stop();
    offeringSkip.Kill();
    tapToContinueButton->SetActive(false);
    std::vector<SpinData> won;
    for (int slot : winners) won.push_back(prizes[slot]);
    uiSpinWheelReward->SetRewards(won, [this] { Hide(); });
    uiSpinWheelReward->Show();
    co_await Seconds(.5);
    for (int card = 0; card < numberSpin; card++) Run(FlyPrizeToCard(winners[card], card));
    co_await Seconds(.4);
    uiSpinWheelReward->ShowButtonTapToContinue();
}

// Moves a winning slot to the position of its card, where the card replaces it.
Routine UILuckySpinWheel::FlyPrizeToCard(int slotIndex, int cardIndex) {
    Object& slotObject = slots[slotIndex]->Owner();
    co_await MoveToWorld(slotObject, uiSpinWheelReward->GetPositionSlot(cardIndex), {.3f, Ease::InOutQuad});
    co_await ScaleTo(slotObject, {}, {.2f, Ease::InBack});
    uiSpinWheelReward->ScaleMotionItem(cardIndex);
}

COMPONENT(UILuckySpinWheel, UIView)
