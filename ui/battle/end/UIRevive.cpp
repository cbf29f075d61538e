#include "ui/battle/end/UIRevive.h"

#include "engine/base/Time.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "panels/dialogs/ShowToast.h"
#include "services/ads/AdsManager.h"
#include "ui/battle/BattleScene.h"

// Waits until no other panel is open, because the player may have paused the game in the step in which the hero died.
Routine UIRevive::OfferRevival() {
    co_await Until([] { return BattleScene::S()->IsUnobstructed(); });
    Show();
    co_await Until([this] { return !IsActive(); });
}

void UIRevive::Show() {
    accepted = false;
    UIBackableView::Show();
    Run(asking, WaitForAnswer(), {}, Segment::Real);
}

void UIRevive::Hide() {
    asking.Kill();
    counting.Kill();
    adPause.Release();
    UIBackableView::Hide();
}

// Shows the question after a delay, so that the player sees the hero's death first.
Routine UIRevive::WaitForAnswer() {
    question->SetActive(false);
    btnSkip->SetActive(false);
    Hold backButtonHold = AndroidBackButton->Disable();
    co_await Seconds(.7);
    question->SetActive(true);
    Run(counting, CountDown(), {}, Segment::Real);
    co_await Seconds(1);
    btnSkip->SetActive(true);
}

Routine UIRevive::CountDown() {
    // Decrease of the countdown per step. A counted second is longer than a real second, so that the player is not
    // rushed.
    constexpr float tick = .01f;
    int shownSecond = -1;
    for (float remaining = timeCountDown; remaining > 0; remaining -= tick) {
        progress->Amount = remaining / timeCountDown;
        if (std::exchange(shownSecond, int(remaining)) != int(remaining)) {
            textCountDown->SetText(Format("{0:00}", shownSecond));
            Sound::Play("YouDie Loop mỗi giây");
        }
        co_await NextStep();
        co_await Until([] { return !Time::IsInterrupted(); });
    }
    OnClickSkip();
}

void UIRevive::OnClickSkip() { Hide(); }

bool UIRevive::AndroidBackClick() {
    OnClickSkip();
    return AndroidBackButtonDestroy();
}

// Ignores the result of an ad that ends after the panel has closed.
void UIRevive::OnClickWatchAds() {
    if (adPause) return;
    adPause = counting.Pause();
    AdsManager::ShowRewardedAd(
        [panel = Ref<UIRevive>(this)](bool isEarned) {
            if (!panel || !panel->IsActive()) return;
            panel->adPause.Release();
            if (!isEarned) return ShowToast("Ads unavailable");
            panel->accepted = true;
            panel->Hide();
        },
        "R_Revive");
}

COMPONENT(UIRevive, UIBackableView)
