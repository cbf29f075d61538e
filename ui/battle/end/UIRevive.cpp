#include "ui/battle/end/UIRevive.h"

#include "engine/base/Time.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "panels/dialogs/ShowToast.h"
#include "services/ads/AdsManager.h"
#include "ui/battle/BattleScene.h"

// Whoever has paused in the very step in which he fell is asked once he is back.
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

// First he is seen falling.
Routine UIRevive::WaitForAnswer() {
    question->SetActive(false);
    btnSkip->SetActive(false);
    Hold noWayBack = AndroidBackButton->Disable();
    co_await Seconds(.7);
    question->SetActive(true);
    Run(counting, CountDown(), {}, Segment::Real);
    co_await Seconds(1);
    btnSkip->SetActive(true);
}

Routine UIRevive::CountDown() {
    constexpr float tick = .01f;  // its seconds are longer than real ones: nobody is hurried into an ad
    int shown = -1;
    for (float left = timeCountDown; left > 0; left -= tick) {
        progress->Amount = left / timeCountDown;
        if (std::exchange(shown, int(left)) != int(left)) {
            textCountDown->SetText(Format("{0:00}", shown));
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

// An ad that ends after the question was answered changes nothing any more.
void UIRevive::OnClickWatchAds() {
    if (adPause) return;
    adPause = counting.Pause();
    AdsManager::ShowRewardedAd(
        [me = Ref<UIRevive>(this)](bool isEarned) {
            if (!me || !me->IsActive()) return;
            me->adPause.Release();
            if (!isEarned) return ShowToast("Ads unavailable");
            me->accepted = true;
            me->Hide();
        },
        "R_Revive");
}

COMPONENT(UIRevive, UIBackableView)
