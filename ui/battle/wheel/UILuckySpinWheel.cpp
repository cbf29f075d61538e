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
constexpr int heapOfCoins = 6, heapOfDiamonds = 7;  // rows of the table
constexpr int greatWin = 5;                         // prizes at once
constexpr float idleSpeed = -16, spinSpeed = -400;  // of the disc, in degrees a second
}  // namespace

void UILuckySpinWheel::OnWake() {
    slots = items->FindAllInChildren<UISpinWheelRewardItem>();
    audioSource = &Owner().Add<AudioSource>();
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
    DrawWinners();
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
        bool isBig = kind.Id == heapOfCoins || kind.Id == heapOfDiamonds;
        for (int i = 0; i < kind.Amount; i++)
            prizes.push_back({Utils::ResolveRewards({kind.Reward}).front(), row, isBig});
        row++;
    }
    MathExtension::Shuffle(prizes, PaidRandom());
    prizes.resize(slots.size());
    for (size_t i = 0; i < slots.size(); i++) slots[i]->Init(prizes[i]);
}

// First the kind by its weight, then one of its places.
void UILuckySpinWheel::DrawWinners() {
    winners.clear();
    for (int i = 0; i < numberSpin; i++) {
        std::vector<float> weights(Base::LuckyWheel.size());
        for (const SpinData& prize : prizes)
            if (!prize.isPicked) weights[size_t(prize.Id)] = Base::LuckyWheel[prize.Id].Rarity;
        int kind = MathHelper::RandomWeightedIndex(weights);
        std::vector<int> left;
        for (int place = 0; place < int(prizes.size()); place++)
            if (!prizes[place].isPicked && prizes[place].Id == kind) left.push_back(place);
        winners.push_back(MathExtension::Random(left, PaidRandom()));
        prizes[winners.back()].isPicked = true;
    }
}

// In four groups at once, each place after its neighbour.
Routine UILuckySpinWheel::ShowSlots() {
    for (auto* place : slots) place->Owner().Scale = {0, 0};
    size_t group = slots.size() / 4;
    for (size_t i = 0; i < group; i++) {
        for (size_t from = i; from < slots.size(); from += group)
            ScaleTo(slots[from]->Owner(), {1, 1}, {.2f, Ease::OutBack});
        co_await Seconds(.1);
    }
}

std::vector<LootData> UILuckySpinWheel::GetPrizes() const {
    std::vector<LootData> won;
    if (!IsActive()) return won;
    for (int place : winners) won.push_back(prizes[place].lootData);
    return won;
}

void UILuckySpinWheel::StartSpinOnClicked() {
    spinButton->SetActive(false);
    disc->Speed = spinSpeed;
    Run(spinning, SpinToPrizes());
    if (Save::LuckyWheel.IncreSpinCount() >= uint64_t(Tuning().LuckyWheel_SpinCountUnlockSkip))
        Run(offering, OfferSkip());
}

Routine UILuckySpinWheel::SpinToPrizes() {
    float budget = Tuning().LuckyWheel_TimeMaxSpin;
    coin_fly_eff->Play();
    if (numberSpin > 1) co_await AnnouncePrizeCount();
    audioSource->Play("LuckyWheel/lucky-wheel-spin", true, .6f);
    for (int i = 0; i < numberSpin; i++) {
        float fast = numberSpin == 1 ? budget : MathExtension::Random(.5f, std::max(.5f, budget));
        budget -= fast;
        for (; fast > 0; fast -= timeBtwSwapItemSpin) co_await MoveLight();
        while (!prizes[litSlot].isPicked) co_await MoveLight();
        StopAt(litSlot);
    }
    co_await ShowResult();
}

// The light goes on to the next place that is still in play.
Routine UILuckySpinWheel::MoveLight() {
    slots[litSlot]->SetActiveHighLight(false);
    do litSlot = (litSlot + 1) % int(slots.size());
    while (!slots[litSlot]->CanPickItem());
    slots[litSlot]->PlaySparks(numberSpin >= greatWin);
    co_await Seconds(timeBtwSwapItemSpin);
}

void UILuckySpinWheel::StopAt(int slot) {
    Sound::Play("LuckyWheel/lucky-wheel-appear");
    slots[slot]->SetPickItem();
}

// Several prizes are told in advance.
Routine UILuckySpinWheel::AnnouncePrizeCount() {
    txtPrizes->SetTerm("{0} prizes!", {numberSpin});
    objPrizes->SetActive(true);
    audioSource->Play("LuckyWheel/lucky-wheel-intro", true);
    float seconds = Tuning().LuckyWheel_TimeMaxSpin;
    if (numberSpin >= greatWin) {
        firework_ui_eff->Play();
        co_await BlinkLights(3);
        co_await SweepLights(seconds);
    } else {
        co_await RunLights(numberSpin, seconds);
    }
    SetLitSlots({});
}

Routine UILuckySpinWheel::BlinkLights(int count) {
    for (int i = 0; i < 2 * count; i++) {
        for (auto* place : slots) place->SetActiveHighLight(i % 2 == 0);
        co_await Seconds(.25);
    }
}

// Lights run after each other around the wheel.
Routine UILuckySpinWheel::RunLights(int lightCount, float duration) {
    int count = int(slots.size());
    for (int step = 0; float(step) * .1f < duration; step++) {
        SetLitSlots({});
        for (int i = 0; i < lightCount; i++) slots[(step + i * count / lightCount) % count]->SetActiveHighLight(true);
        co_await Seconds(.1);
    }
}

// Two lights run up the wheel, one on each side, again and again.
Routine UILuckySpinWheel::SweepLights(float duration) {
    constexpr int foot = 10, head = 3;
    int count = int(slots.size()), way = foot - head;
    for (int step = 0; float(step) * .1f < duration; step++) {
        int height = step % (way + 1);
        SetLitSlots({foot - height, (foot + 1 + height) % count});
        co_await Seconds(.1);
    }
}

void UILuckySpinWheel::SetLitSlots(std::initializer_list<int> litSlots) {
    for (auto* place : slots) place->SetActiveHighLight(false);
    for (int place : litSlots) slots[place]->SetActiveHighLight(true);
}

Routine UILuckySpinWheel::OfferSkip() {
    co_await Seconds(2);
    tapToContinueButton->SetActive(spinning.IsRunning());
}

void UILuckySpinWheel::SkipSpinOnClicked() {
    tapToContinueButton->SetActive(false);
    Run(spinning, StopImmediately());
}

Routine UILuckySpinWheel::StopImmediately() {
    SetLitSlots({});
    for (int i = 0; i < int(slots.size()); i++)
        if (prizes[i].isPicked && slots[i]->CanPickItem()) {
            StopAt(i);
            co_await Seconds(.1);
        }
    co_await Seconds(1);
    co_await ShowResult();
}

Routine UILuckySpinWheel::ShowResult() {
    disc->Speed = idleSpeed;
    coin_fly_eff->Stop();
    audioSource->Stop();
    offering.Kill();
    tapToContinueButton->SetActive(false);
    std::vector<SpinData> won;
    for (int place : winners) won.push_back(prizes[place]);
    uiSpinWheelReward->SetRewards(won, [this] { Hide(); });
    uiSpinWheelReward->Show();
    co_await Seconds(.5);
    for (int card = 0; card < numberSpin; card++) Run(FlyPrizeToCard(winners[card], card));
    co_await Seconds(.4);
    uiSpinWheelReward->ShowButtonTapToContinue();
}

// The place itself flies to where its card will be, and turns into that.
Routine UILuckySpinWheel::FlyPrizeToCard(int slot, int card) {
    Object& flying = slots[slot]->Owner();
    co_await MoveToWorld(flying, uiSpinWheelReward->GetPositionSlot(card), {.3f, Ease::InOutQuad});
    co_await ScaleTo(flying, {}, {.2f, Ease::InBack});
    uiSpinWheelReward->ScaleMotionItem(card);
}

COMPONENT(UILuckySpinWheel, UIView)
