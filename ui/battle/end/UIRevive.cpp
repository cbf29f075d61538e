// The panel that offers to revive the hero for an ad. A countdown runs while the player decides, and pauses during the
// ad. When the panel has closed, HasAcceptedRevival() returns the player's decision. Without an ad, the run is lost.
#include "ui/battle/end/UIRevive.h"

#include "engine/base/Time.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "panels/dialogs/ShowToast.h"
#include "services/ads/AdsManager.h"
#include "ui/battle/BattleScene.h"

namespace {
constexpr const char* TickSound = "YouDie Loop mỗi giây";  // the established name; means "every second"

bool IsPlayerPresent() { return !Time::IsPlayerUnavailable(); }
}  // namespace

// Waits until no other panel is open, because the player may have paused the game when the hero died. Then opens the
// panel and waits until it is closed.
Routine UIRevive::OfferRevival() {
    co_await Until([] { return BattleScene::GetCurrent()->IsTopmostScreen(); });
    Show();
    co_await Until([this] { return !IsActive(); });
}

void UIRevive::Show() {
    accepted = false;
    UIBackableView::Show();
    Run(asking, ShowQuestionAndSkipButton(), Segment::Real);
}

void UIRevive::Hide() {
    asking.Kill();
    counting.Kill();
    adPause.Release();
    UIBackableView::Hide();
}

// Shows the question after a delay, so that the player sees the hero's death first.
Routine UIRevive::ShowQuestionAndSkipButton() {
    constexpr float questionDelay = .7f, skipButtonDelay = 1;  // seconds
    question->SetActive(false);
    btnSkip->SetActive(false);
    ScopedHold backButtonHold = AndroidBackButton->Disable();
    co_await Seconds(questionDelay);
    question->SetActive(true);
    Run(counting, RunCountdown(), Segment::Real);
    co_await Seconds(skipButtonDelay);
    btnSkip->SetActive(true);
    backButtonHold.Release();
}

// Runs the countdown slower than real time, so that the player has more time than it shows.
Routine UIRevive::RunCountdown() {
    constexpr float speed = .6f;  // shown seconds per real second
    constexpr float shownSecondsPerStep = speed * float(Time::Step);
    shownSeconds.reset();
    for (float remainingTime = timeCountDown; remainingTime > 0; remainingTime -= shownSecondsPerStep) {
        ShowRemainingTime(remainingTime);
        co_await NextStep();
        co_await Until(IsPlayerPresent);
    }
    Hide();  // the time is over
}

void UIRevive::ShowRemainingTime(float remainingTime) {
    progress->Amount = remainingTime / timeCountDown;
    const int remainingSeconds = int(remainingTime);
    if (shownSeconds == remainingSeconds) return;
    shownSeconds = remainingSeconds;
    textCountDown->SetText(Format("{0:00}", remainingSeconds));
    Sound::Play(TickSound);
}

void UIRevive::OnClickSkip() { Hide(); }

bool UIRevive::AndroidBackClick() {
    Hide();
    return AndroidBackButtonDestroy();  // whether the key press counts as handled; the template decides this
}

// Shows an ad. Ignores its result if the panel has closed during the ad.
void UIRevive::OnClickWatchAds() {
    if (IsAdRunning()) return;
    adPause = counting.Pause();
    auto onAdClosed = [panel = Ref<UIRevive>(this)](bool isRewardEarned) {
        if (panel && panel->IsActive()) panel->OnAdClosed(isRewardEarned);
    };
    AdsManager::ShowRewardedAd(onAdClosed, "R_Revive");
}

void UIRevive::OnAdClosed(bool isRewardEarned) {
    adPause.Release();
    if (isRewardEarned) {
        accepted = true;
        Hide();
    } else {
        ShowToast("Ads unavailable");
    }
}

COMPONENT(UIRevive, UIBackableView);
