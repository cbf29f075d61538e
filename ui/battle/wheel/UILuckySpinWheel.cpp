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
    places = items->FindAllInChildren<UISpinWheelRewardItem>();
    audioSource = &Owner().Add<AudioSource>();
    content->SetActive(false);
}

void UILuckySpinWheel::Show() {
    On::PauseAudioGame.Post();
    Sound::Play("LuckyWheel/lucky-wheel-appear-reward");
    numberSpin = Constant::spinWheelCount[MathHelper::RandomWeightedIndex(Constant::spinWheelCountRarity)];
    at = 0;
    UIView::Show();
    spinButton->SetActive(true);
    tapToContinueButton->SetActive(false);
    objPrizes->SetActive(false);
    disc->Speed = idleSpeed;
    FillPlaces();
    DrawWinners();
    Run(Appear());
}

void UILuckySpinWheel::Hide() {
    UIView::Hide();
    On::ResumeAudioGame.Post();
}

void UILuckySpinWheel::FillPlaces() {
    prizes.clear();
    int row = 0;
    for (const LuckyWheelEntity& kind : Base::LuckyWheel) {
        bool isBig = kind.Id == heapOfCoins || kind.Id == heapOfDiamonds;
        for (int i = 0; i < kind.Amount; i++)
            prizes.push_back({Utils::ResolveRewards({kind.Reward}).front(), row, isBig});
        row++;
    }
    MathExtension::Shuffle(prizes, PaidRandom());
    prizes.resize(places.size());
    for (size_t i = 0; i < places.size(); i++) places[i]->Init(prizes[i]);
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
Routine UILuckySpinWheel::Appear() {
    for (auto* place : places) place->Owner().Scale = {0, 0};
    size_t group = places.size() / 4;
    for (size_t i = 0; i < group; i++) {
        for (size_t from = i; from < places.size(); from += group)
            ScaleTo(places[from]->Owner(), {1, 1}, {.2f, Ease::OutBack});
        co_await Seconds(.1);
    }
}

std::vector<LootData> UILuckySpinWheel::Prizes() const {
    std::vector<LootData> won;
    if (!IsActive()) return won;
    for (int place : winners) won.push_back(prizes[place].lootData);
    return won;
}

void UILuckySpinWheel::StartSpinOnClicked() {
    spinButton->SetActive(false);
    disc->Speed = spinSpeed;
    Run(spinning, Spin());
    if (Save::LuckyWheel.IncreSpinCount() >= uint64_t(Tuning().LuckyWheel_SpinCountUnlockSkip))
        Run(offering, OfferSkip());
}

Routine UILuckySpinWheel::Spin() {
    float budget = Tuning().LuckyWheel_TimeMaxSpin;
    coin_fly_eff->Play();
    if (numberSpin > 1) co_await Announce();
    audioSource->Play("LuckyWheel/lucky-wheel-spin", true, .6f);
    for (int i = 0; i < numberSpin; i++) {
        float fast = numberSpin == 1 ? budget : MathExtension::Random(.5f, std::max(.5f, budget));
        budget -= fast;
        for (; fast > 0; fast -= timeBtwSwapItemSpin) co_await Step();
        while (!prizes[at].isPicked) co_await Step();
        Stop(at);
    }
    co_await ShowResult();
}

// The light goes on to the next place that is still in play.
Routine UILuckySpinWheel::Step() {
    places[at]->SetActiveHighLight(false);
    do at = (at + 1) % int(places.size());
    while (!places[at]->CanPickItem());
    places[at]->Flash(numberSpin >= greatWin);
    co_await Seconds(timeBtwSwapItemSpin);
}

void UILuckySpinWheel::Stop(int place) {
    Sound::Play("LuckyWheel/lucky-wheel-appear");
    places[place]->SetPickItem();
}

// Several prizes are told in advance.
Routine UILuckySpinWheel::Announce() {
    txtPrizes->SetTerm("{0} prizes!", {numberSpin});
    objPrizes->SetActive(true);
    audioSource->Play("LuckyWheel/lucky-wheel-intro", true);
    float seconds = Tuning().LuckyWheel_TimeMaxSpin;
    if (numberSpin >= greatWin) {
        firework_ui_eff->Play();
        co_await Blink(3);
        co_await Sweep(seconds);
    } else {
        co_await Chase(numberSpin, seconds);
    }
    LightOnly({});
}

Routine UILuckySpinWheel::Blink(int times) {
    for (int i = 0; i < 2 * times; i++) {
        for (auto* place : places) place->SetActiveHighLight(i % 2 == 0);
        co_await Seconds(.25);
    }
}

// Lights run after each other around the wheel.
Routine UILuckySpinWheel::Chase(int lights, float seconds) {
    int count = int(places.size());
    for (int step = 0; float(step) * .1f < seconds; step++) {
        LightOnly({});
        for (int i = 0; i < lights; i++) places[(step + i * count / lights) % count]->SetActiveHighLight(true);
        co_await Seconds(.1);
    }
}

// Two lights run up the wheel, one on each side, again and again.
Routine UILuckySpinWheel::Sweep(float seconds) {
    constexpr int foot = 10, head = 3;
    int count = int(places.size()), way = foot - head;
    for (int step = 0; float(step) * .1f < seconds; step++) {
        int height = step % (way + 1);
        LightOnly({foot - height, (foot + 1 + height) % count});
        co_await Seconds(.1);
    }
}

void UILuckySpinWheel::LightOnly(std::initializer_list<int> lit) {
    for (auto* place : places) place->SetActiveHighLight(false);
    for (int place : lit) places[place]->SetActiveHighLight(true);
}

Routine UILuckySpinWheel::OfferSkip() {
    co_await Seconds(2);
    tapToContinueButton->SetActive(spinning.IsRunning());
}

void UILuckySpinWheel::SkipSpinOnClicked() {
    tapToContinueButton->SetActive(false);
    Run(spinning, StopAtOnce());
}

Routine UILuckySpinWheel::StopAtOnce() {
    LightOnly({});
    for (int i = 0; i < int(places.size()); i++)
        if (prizes[i].isPicked && places[i]->CanPickItem()) {
            Stop(i);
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
    for (int card = 0; card < numberSpin; card++) Run(FlyToCard(winners[card], card));
    co_await Seconds(.4);
    uiSpinWheelReward->ShowButtonTapToContinue();
}

// The place itself flies to where its card will be, and turns into that.
Routine UILuckySpinWheel::FlyToCard(int place, int card) {
    Object& flying = places[place]->Owner();
    co_await MoveToWorld(flying, uiSpinWheelReward->GetPositionSlot(card), {.3f, Ease::InOutQuad});
    co_await ScaleTo(flying, {}, {.2f, Ease::InBack});
    uiSpinWheelReward->ScaleMotionItem(card);
}

COMPONENT(UILuckySpinWheel, UIView)
