#include "ui/battle/end/UIRevive.h"

#include "engine/base/Time.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "panels/dialogs/ShowToast.h"
#include "services/ads/AdsManager.h"
#include "ui/battle/BattleScene.h"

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
    Run(asking, WaitForPlayerDecision(), {}, Segment::Real);
}

void UIRevive::Hide() {
    asking.Kill();
    counting.Kill();
    adPause.Release();
    UIBackableView::Hide();
}

// Shows the question after a delay, so that the player sees the hero's death first.
Routine UIRevive::WaitForPlayerDecision() {
    question->SetActive(false);
    btnSkip->SetActive(false);
    Hold backButtonHold = AndroidBackButton->Disable();
    co_await Seconds(.7);
    question->SetActive(true);
    Run(counting, RunCountdown(), {}, Segment::Real);
    co_await Seconds(1);
    btnSkip->SetActive(true);
}

Routine UIRevive::RunCountdown() {
    // Decrease of the countdown in each step of the game loop. The countdown is slower than real time, which gives the
    // player more time.
    constexpr float tick = .01f;
    int shownSecond = -1;
    for (float remaining = timeCountDown; remaining > 0; remaining -= tick) {
        progress->Amount = remaining / timeCountDown;
        int remainingSeconds = int(remaining);
        if (remainingSeconds != shownSecond) {
            shownSecond = remainingSeconds;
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

// Shows an ad and accepts the revival if the player has watched it. Ignores the result if the panel has closed in the
// meantime.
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
