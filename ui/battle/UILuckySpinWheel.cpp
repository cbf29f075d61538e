#include "ui/battle/UILuckySpinWheel.h"

#include "battle/MainGameManager.h"
#include "content/store/LuckyWheel.h"
#include "engine/Tween.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/Tuning.h"
#include "save/store/LuckyWheel.h"

void UILuckySpinWheel::OnWake() {
    places = items->AllBelow<UISpinWheelRewardItem>();
    audioSource = &Owner().Add<AudioSource>();
    content->SetActive(false);
    Listen(On::ClearWave, &UILuckySpinWheel::OnClearWave);
}

// Time to enjoy the cleared field.
Routine UILuckySpinWheel::Open() {
    co_await Seconds(2.5);
    On::PauseAudioGame.Post();
    Show();
}

void UILuckySpinWheel::Show() {
    MissionManager::SaveDefeatEnemyMission();
    Sound::Play("LuckyWheel/lucky-wheel-appear-reward");
    numberSpin = Constant::spinWheelCount[MathHelper::RandomWeightedIndex(Constant::spinWheelCountRarity)];
    at = 0;
    UIView::Show();
    spinButton->SetActive(true);
    tapToContinueButton->SetActive(false);
    FillPlaces();
    DrawWinners();
    Run(Appear());
}

void UILuckySpinWheel::Hide() {
    UIView::Hide();
    On::ResumeAudioGame.Post();
}

// ---- what there is to win ----------------------------------------------------------------------------------

void UILuckySpinWheel::FillPlaces() {
    prizes.clear();
    int row = 0;
    for (const LuckyWheelEntity& kind : Base::LuckyWheel) {
        for (int i = 0; i < kind.Amount; i++) prizes.push_back({Utils::Settle({kind.Reward}).front(), row});
        row++;
    }
    MathExtension::Shuffle(prizes, PaidChance());
    prizes.resize(places.size());
    for (size_t i = 0; i < places.size(); i++) places[i]->Init(prizes[i]);
}

// First the kind by its weight, then one of its places.
void UILuckySpinWheel::DrawWinners() {
    winnings.clear();
    for (int i = 0; i < numberSpin; i++) {
        std::vector<float> weights(Base::LuckyWheel.size());
        for (const SpinData& prize : prizes)
            if (!prize.isPicked) weights[size_t(prize.Id)] = Base::LuckyWheel[prize.Id].Rarity;
        int kind = MathHelper::RandomWeightedIndex(weights);
        std::vector<SpinData*> left;
        for (SpinData& prize : prizes)
            if (!prize.isPicked && prize.Id == kind) left.push_back(&prize);
        SpinData& winner = *MathExtension::Random(left, PaidChance());
        winner.isPicked = true;
        winnings.push_back(winner);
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

// ---- the spin ----------------------------------------------------------------------------------------------

// What the wheel will show is his from now on, and the level is done: a game that ends during the spin costs him
// nothing, and gives no other spin.
void UILuckySpinWheel::StartSpinOnClicked() {
    std::vector<LootData> goods;
    int levelUps = 0;
    for (const SpinData& prize : winnings) {
        if (prize.lootData.Type == LootType::ExpBonusVIP) levelUps += int(prize.lootData.Number());
        else goods.push_back(prize.lootData);
    }
    Utils::Loot(goods, "");
    MainGameManager::S()->KeepRun(levelUps);
    spinButton->SetActive(false);
    spinning = Run(Spin());
    if (Save::LuckyWheel.IncreSpinCount() >= uint64_t(Tuning().LuckyWheel_SpinCountUnlockSkip))
        offering = Run(OfferSkip());
}

Routine UILuckySpinWheel::Spin() {
    float budget = Tuning().LuckyWheel_TimeMaxSpin;
    if (numberSpin > 1) {
        audioSource->Play("LuckyWheel/lucky-wheel-intro", true);
        if (numberSpin > 4) co_await Blink(3);
        co_await Chase(numberSpin, budget);
    }
    audioSource->Play("LuckyWheel/lucky-wheel-spin", true, .6f);
    for (int i = 0; i < numberSpin; i++) {
        float fast = numberSpin == 1 ? budget : MathExtension::Random(.5f, std::max(.5f, budget));
        budget -= fast;
        for (; fast > 0; fast -= timeBtwSwapItemSpin) co_await Step();
        while (!prizes[size_t(at)].isPicked) co_await Step();
        Stop(at);
    }
    co_await ShowResult();
}

// The light goes on to the next place that is still in play.
Routine UILuckySpinWheel::Step() {
    places[size_t(at)]->SetActiveHighLight(false);
    do at = (at + 1) % int(places.size());
    while (!places[size_t(at)]->CanPickItem());
    places[size_t(at)]->SetActiveHighLight(true);
    co_await Seconds(timeBtwSwapItemSpin);
}

void UILuckySpinWheel::Stop(int place) {
    Sound::Play("LuckyWheel/lucky-wheel-appear");
    places[size_t(place)]->SetPickItem();
    prizes[size_t(place)].isPicked = false;  // the light does not come to rest here again
}

// A great win announces itself.
Routine UILuckySpinWheel::Blink(int times) {
    for (int i = 0; i < 2 * times; i++) {
        for (auto* place : places) place->SetActiveHighLight(i % 2 == 0);
        co_await Seconds(.25);
    }
}

Routine UILuckySpinWheel::Chase(int lights, float seconds) {
    int count = int(places.size());
    for (int step = 0; float(step) * .1f < seconds; step++) {
        for (auto* place : places) place->SetActiveHighLight(false);
        for (int i = 0; i < lights; i++) places[size_t((step + i * count / lights) % count)]->SetActiveHighLight(true);
        co_await Seconds(.1);
    }
    for (auto* place : places) place->SetActiveHighLight(false);
}

Routine UILuckySpinWheel::OfferSkip() {
    co_await Seconds(2);
    tapToContinueButton->SetActive(spinning.IsRunning());
}

void UILuckySpinWheel::SkipSpinOnClicked() {
    tapToContinueButton->SetActive(false);
    spinning.Kill();
    spinning = Run(StopAtOnce());
}

Routine UILuckySpinWheel::StopAtOnce() {
    for (auto* place : places) place->SetActiveHighLight(false);
    for (int i = 0; i < int(places.size()); i++)
        if (prizes[size_t(i)].isPicked) {
            Stop(i);
            co_await Seconds(.1);
        }
    co_await ShowResult();
}

Routine UILuckySpinWheel::ShowResult() {
    audioSource->Stop();
    offering.Kill();
    tapToContinueButton->SetActive(false);
    co_await Seconds(.9);
    uiSpinWheelReward->SetRewards(winnings, [this] { Hide(); });
    uiSpinWheelReward->Show();
}

COMPONENT(UILuckySpinWheel, UIView)
