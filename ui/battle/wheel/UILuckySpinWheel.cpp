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
constexpr float idleSpeed = -16, spinSpeed = -400;  // speed of the disc, in degrees per second
constexpr float lightInterval = .1f;                // seconds between two steps of the moving lights

SpinData CreatePrize(int tableRow) {
    const LuckyWheelEntity& entry = Base::LuckyWheel[tableRow];
    const LootData finalReward = Utils::RollRewardsWithoutDuplicates({entry.Reward}).front();
    const bool isPile = entry.Id == coinPileId || entry.Id == diamondPileId;
    return {.lootData = finalReward, .Id = tableRow, .isBigCurrency = isPile};
}

// Returns the prizes for all slots. The table defines how many slots contain the same prize.
std::vector<SpinData> CreatePrizes() {
    std::vector<SpinData> prizes;
    for (int tableRow = 0; tableRow < Base::LuckyWheel.size(); tableRow++) {
        const int slotCount = Base::LuckyWheel[tableRow].Amount;
        for (int i = 0; i < slotCount; i++) prizes.push_back(CreatePrize(tableRow));
    }
    return prizes;
}

}  // namespace

void UILuckySpinWheel::OnWake() {
    slots = items->FindComponentsInChildren<UISpinWheelRewardItem>();
    audioSource = &Owner().AddComponent<AudioSource>();
    content->SetActive(false);
}

void UILuckySpinWheel::Show() {
    On::PauseAudioGame.Post();
    Sound::Play("LuckyWheel/lucky-wheel-appear-reward");
    RollPrizeCount();
    litSlot = 0;
    UIView::Show();
    spinButton->SetActive(true);
    tapToContinueButton->SetActive(false);
    objPrizes->SetActive(false);
    disc->Speed = idleSpeed;
    FillSlots();
    RollWinningSlots();
    Run(RevealSlots());
}

void UILuckySpinWheel::RollPrizeCount() {
    const std::vector<int>& possibleCounts = Constant::spinWheelCount;
    const std::vector<float>& probabilities = Constant::spinWheelCountRarity;
    numberSpin = possibleCounts[MathHelper::RandomWeightedIndex(probabilities)];
}

void UILuckySpinWheel::Hide() {
    UIView::Hide();
    On::ResumeAudioGame.Post();
}

void UILuckySpinWheel::FillSlots() {
    prizes = CreatePrizes();
    MathExtension::Shuffle(prizes, GetPurchaseRandomStream());
    prizes.resize(slots.size());  // the table normally contains one prize for each slot
    for (size_t i = 0; i < slots.size(); i++) slots[i]->Init(prizes[i]);
}

void UILuckySpinWheel::RollWinningSlots() {
    winningSlots.clear();
    for (int i = 0; i < GetPrizeCount(); i++) {
        const int slot = RollWinningSlot();
        winningSlots.push_back(slot);
        prizes[slot].isPicked = true;
    }
}

// Randomly chooses a prize, and returns a random slot that contains this prize. Skips slots that were already chosen.
int UILuckySpinWheel::RollWinningSlot() const {
    const int prizeRow = RollPrizeTableRow();
    std::vector<int> candidates;
    for (int slot = 0; slot < int(prizes.size()); slot++) {
        const bool hasAlreadyWon = prizes[slot].isPicked;
        if (prizes[slot].Id == prizeRow && !hasAlreadyWon) candidates.push_back(slot);
    }
    return MathExtension::Random(candidates, GetPurchaseRandomStream());
}

// Randomly chooses a row of the prize table and returns its index. Skips prizes whose slots were all chosen before.
int UILuckySpinWheel::RollPrizeTableRow() const {
    std::vector<float> probabilities(Base::LuckyWheel.size());
    for (const SpinData& prize : prizes)
        if (!prize.isPicked) probabilities[size_t(prize.Id)] = Base::LuckyWheel[prize.Id].Rarity;
    return MathHelper::RandomWeightedIndex(probabilities);
}

// Reveals the slots in several steps. Each step reveals four slots that are evenly spaced around the wheel.
Routine UILuckySpinWheel::RevealSlots() {
    constexpr size_t slotsPerStep = 4;
    constexpr double stepInterval = .1;  // seconds
    constexpr float popDuration = .2f;   // seconds
    const size_t stepCount = slots.size() / slotsPerStep;
    for (auto* slot : slots) slot->Owner().Scale = {0, 0};
    for (size_t step = 0; step < stepCount; step++) {
        for (size_t i = step; i < slots.size(); i += stepCount)
            ScaleTo(slots[i]->Owner(), {1, 1}, {.Seconds = popDuration, .Curve = Ease::OutBack});
        co_await Seconds(stepInterval);
    }
}

std::vector<LootData> UILuckySpinWheel::GetPrizes() const {
    if (!IsActive()) return {};
    std::vector<LootData> rewards;
    for (int slot : winningSlots) rewards.push_back(prizes[slot].lootData);
    return rewards;
}

void UILuckySpinWheel::StartSpinOnClicked() {
    spinButton->SetActive(false);
    disc->Speed = spinSpeed;
    Run(spinning, SpinToPrizes());
    const uint64_t spinCount = Save::LuckyWheel.IncreSpinCount();
    const bool canSkipAnimation = spinCount >= uint64_t(Tuning().LuckyWheel_SpinCountUnlockSkip);
    if (canSkipAnimation) Run(offeringSkip, ShowSkipButton());
}

Routine UILuckySpinWheel::SpinToPrizes() {
    constexpr float soundVolume = .6f;
    coin_fly_eff->Play();
    if (GetPrizeCount() > 1) co_await AnnounceSeveralPrizes();
    audioSource->PlayLooping("LuckyWheel/lucky-wheel-spin", soundVolume);
    float remainingDuration = Tuning().LuckyWheel_TimeMaxSpin;
    for (int i = 0; i < GetPrizeCount(); i++) {
        const float spinDuration = ChooseSpinDuration(remainingDuration);
        remainingDuration -= spinDuration;
        co_await SpinToNextPrize(spinDuration);
    }
    co_await ShowResult();
}

bool UILuckySpinWheel::IsGreatWin() const {
    constexpr int minPrizeCount = 5;
    return GetPrizeCount() >= minPrizeCount;
}

// Returns the duration of the spin for one prize, in seconds. The duration is random if the player wins several prizes.
float UILuckySpinWheel::ChooseSpinDuration(float timeLeftForAllSpins) const {
    constexpr float minDuration = .5f;  // seconds
    if (GetPrizeCount() == 1) return timeLeftForAllSpins;
    return MathExtension::Random(minDuration, std::max(minDuration, timeLeftForAllSpins));
}

// Moves the highlight around the wheel for at least `minDuration` seconds, until it reaches a winning slot.
Routine UILuckySpinWheel::SpinToNextPrize(float minDuration) {
    for (float remaining = minDuration; remaining > 0; remaining -= timeBtwSwapItemSpin) co_await MoveLightToNextSlot();
    while (!prizes[litSlot].isPicked) co_await MoveLightToNextSlot();
    MarkSlotAsWon(litSlot);
}

// Moves the highlight to the next slot that is not marked as won.
Routine UILuckySpinWheel::MoveLightToNextSlot() {
    slots[litSlot]->SetActiveHighLight(false);
    do {
        litSlot = (litSlot + 1) % int(slots.size());
    } while (!slots[litSlot]->CanPickItem());
    slots[litSlot]->PlaySparks(IsGreatWin());
    co_await Seconds(timeBtwSwapItemSpin);
}

void UILuckySpinWheel::MarkSlotAsWon(int slot) {
    Sound::Play("LuckyWheel/lucky-wheel-appear");
    slots[slot]->SetPickItem();
}

// Shows the number of prizes and plays a light show. The number stays visible until the wheel closes.
Routine UILuckySpinWheel::AnnounceSeveralPrizes() {
    txtPrizes->SetTerm("{0} prizes!", {GetPrizeCount()});
    objPrizes->SetActive(true);
    audioSource->PlayLooping("LuckyWheel/lucky-wheel-intro");
    const float lightShowDuration = Tuning().LuckyWheel_TimeMaxSpin;  // equal to the total duration of all spins
    co_await PlayLightShow(lightShowDuration);
}

// Moves highlights around the wheel for `movementDuration` seconds. If the player wins many prizes, all slots blink
// before that.
Routine UILuckySpinWheel::PlayLightShow(float movementDuration) {
    if (IsGreatWin()) {
        constexpr int blinkCount = 3;
        firework_ui_eff->Play();
        co_await BlinkLights(blinkCount);
        co_await SweepLights(movementDuration);
    } else {
        const int lightCount = GetPrizeCount();
        co_await AnimateRunningLights(lightCount, movementDuration);
    }
    SetLitSlots({});
}

Routine UILuckySpinWheel::BlinkLights(int blinkCount) {
    constexpr double phaseDuration = .25;  // seconds
    for (int i = 0; i < blinkCount; i++) {
        for (auto* slot : slots) slot->SetActiveHighLight(true);
        co_await Seconds(phaseDuration);
        for (auto* slot : slots) slot->SetActiveHighLight(false);
        co_await Seconds(phaseDuration);
    }
}

// Moves `lightCount` highlights around the wheel.
Routine UILuckySpinWheel::AnimateRunningLights(int lightCount, float duration) {
    const int slotCount = int(slots.size());
    for (int step = 0; float(step) * lightInterval < duration; step++) {
        SetLitSlots({});
        for (int light = 0; light < lightCount; light++) {
            const int firstSlot = light * slotCount / lightCount;
            slots[(step + firstSlot) % slotCount]->SetActiveHighLight(true);
        }
        co_await Seconds(lightInterval);
    }
}

// Repeatedly moves two highlights from the bottom to the top of the wheel. One moves along the left half, the other
// along the right half.
Routine UILuckySpinWheel::SweepLights(float duration) {
    // Indices of the slots in the left and in the right half of the wheel, from the bottom to the top. Slot 0 is in the
    // upper left corner, and the indices increase clockwise.
    const std::vector<int> leftSlots = {11, 12, 13, 14, 15, 0, 1, 2};
    const std::vector<int> rightSlots = {10, 9, 8, 7, 6, 5, 4, 3};
    for (int step = 0; float(step) * lightInterval < duration; step++) {
        const size_t height = size_t(step) % leftSlots.size();
        SetLitSlots({leftSlots[height], rightSlots[height]});
        co_await Seconds(lightInterval);
    }
}

void UILuckySpinWheel::SetLitSlots(std::initializer_list<int> litSlots) {
    for (auto* slot : slots) slot->SetActiveHighLight(false);
    for (int slot : litSlots) slots[slot]->SetActiveHighLight(true);
}

Routine UILuckySpinWheel::ShowSkipButton() {
    constexpr double delay = 2;  // seconds
    co_await Seconds(delay);
    tapToContinueButton->SetActive(spinning.IsRunning());
}

void UILuckySpinWheel::SkipSpinOnClicked() {
    tapToContinueButton->SetActive(false);
    Run(spinning, SkipToResult());
}

// Marks the remaining winning slots without turning the wheel, and then shows the result.
Routine UILuckySpinWheel::SkipToResult() {
    constexpr double interval = .1, finalPause = 1;  // seconds
    SetLitSlots({});
    for (int slot = 0; slot < int(slots.size()); slot++) {
        const bool hasWon = prizes[slot].isPicked;
        if (hasWon && !slots[slot]->IsMarkedAsWon()) {
            MarkSlotAsWon(slot);
            co_await Seconds(interval);
        }
    }
    co_await Seconds(finalPause);
    co_await ShowResult();
}

Routine UILuckySpinWheel::ShowResult() {
    constexpr double flightDelay = .5, continueButtonDelay = .4;  // seconds
    StopSpinEffects();
    ShowPrizeCards();
    co_await Seconds(flightDelay);
    for (int card = 0; card < GetPrizeCount(); card++) Run(FlyPrizeToCard(winningSlots[card], card));
    co_await Seconds(continueButtonDelay);
    uiSpinWheelReward->ShowButtonTapToContinue();
}

void UILuckySpinWheel::StopSpinEffects() {
    disc->Speed = idleSpeed;
    coin_fly_eff->Stop();
    audioSource->Stop();
    offeringSkip.Kill();
    tapToContinueButton->SetActive(false);
}

void UILuckySpinWheel::ShowPrizeCards() {
    std::vector<SpinData> wonPrizes;
    for (int slot : winningSlots) wonPrizes.push_back(prizes[slot]);
    uiSpinWheelReward->SetRewards(wonPrizes, [this] { Hide(); });
    uiSpinWheelReward->Show();
}

// Moves a winning slot to the position of its card, where the card replaces it.
Routine UILuckySpinWheel::FlyPrizeToCard(int slotIndex, int cardIndex) {
    Object& slot = slots[slotIndex]->Owner();
    const Point cardPosition = uiSpinWheelReward->GetPositionSlot(cardIndex);
    co_await MoveToWorld(slot, cardPosition, {.Seconds = .3f, .Curve = Ease::InOutQuad});
    co_await ScaleTo(slot, {0, 0}, {.Seconds = .2f, .Curve = Ease::InBack});
    uiSpinWheelReward->ScaleMotionItem(cardIndex);
}

COMPONENT(UILuckySpinWheel, UIView);
