#include "engine/base/Format.h"
#include "engine/screen/ProgressBar.h"
#include "framework/Events.h"
#include "panels/RecordView.h"
#include "save/player/Offers.h"
#include "ui/events/passes/KillPassSpec.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
// The button of a pass for kills, there while its season is on: how far it is to the next level to claim.
class KillPassHud : public RecordView<UIBaseButtonMainMenu> {
public:
    Object *objNormal = nullptr, *objComplete = nullptr, *objNoti = nullptr;
    Text *txtProgress = nullptr, *txtLevel = nullptr;
    ProgressBar* pgb = nullptr;
    FIELDS_AFTER(UIBaseButtonMainMenu, objNormal, objComplete, objNoti, txtProgress, txtLevel, pgb)

private:
    static constexpr int CountSteps = 10, LeastStride = 2;
    static constexpr float CountPause = .05f;

    GameEvent Event() const { return Get<InEvent>()->Event; }

    bool IsEnable() const override { return KillPassSpec::Create(Event()).Window.IsActive(); }

    void OnWake() override {
        RecordView::OnWake();
        Listen(On::BuyOffer, &KillPassHud::OnBuyOffer);
    }
    void OnEnable() override {
        if (Event() == GameEvent::BattlePass) RunWhileActive(FollowOffer(), Segment::Real);
        RecordView::OnEnable();  // which may switch it off again
    }

    void OnBuyOffer(OfferType type) {
        if (type == OfferType::BattlePass) On::BuyPremium.Post();
    }

    // The main pass also ends with its offer.
    Routine FollowOffer() {
        for (;; co_await Seconds(1))
            if (Save::Offer.Dictionary.contains(OfferType::BattlePass)) Save::BattlePassVaruziv.CheckLife();
    }

    // Counts from the kills that were shown last.
    void Redraw() override {
        KillPassSpec spec = KillPassSpec::Create(Event());
        const RewardTrack& track = spec.Track;
        spec.Record.CanGet = track.GetProgress().LastReachedStep;
        RewardTrack::TrackPosition next = track.GetProgressToNextClaim();
        txtLevel->SetTerm("BattlePass/Next", {next.CurrentStep + 1});
        objNoti->SetActive(track.HasReward());
        counting.Kill();
        int from = spec.Record.OldCur;
        if (from < next.Points) Run(counting, CountUp(from, next.Points, next.Cost), {}, Segment::Real);
        else SetProgress(next.Points, next.Cost);
    }

    Routine CountUp(int from, int to, int cost) {
        int stride = std::max(LeastStride, (to - from) / CountSteps);
        for (int step = 0; step < CountSteps && from + step * stride < to; step++) {
            SetProgress(from + step * stride, cost);
            co_await Seconds(CountPause);
        }
        SetProgress(to, cost);
        Save::MarkChanged();
    }

    void SetProgress(int cur, int max) {
        KillPassSpec::Create(Event()).Record.OldCur = cur;
        txtProgress->SetText(Format("{0}/{1}", cur, max));
        pgb->SetValue(float(cur), float(max), false);
        objNormal->SetActive(cur < max);
        objComplete->SetActive(cur >= max);
    }

    RoutineHandle counting;
};
COMPONENT(KillPassHud, UIBaseButtonMainMenu)
}  // namespace
