#include "engine/base/Format.h"
#include "engine/screen/ProgressBar.h"
#include "framework/Events.h"
#include "panels/RecordView.h"
#include "save/player/Offers.h"
#include "ui/events/passes/KillPassSpec.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
// The menu button of a battle pass whose steps require kills. Visible while the pass is active. Shows the progress to
// the next step with unclaimed rewards.
class KillPassHud : public RecordView<UIBaseButtonMainMenu> {
public:
    Object *objNormal = nullptr, *objComplete = nullptr, *objNoti = nullptr;
    Text *txtProgress = nullptr, *txtLevel = nullptr;
    ProgressBar* pgb = nullptr;
    FIELDS_AFTER(UIBaseButtonMainMenu, objNormal, objComplete, objNoti, txtProgress, txtLevel, pgb)

private:
    static constexpr int AnimationSteps = 10, MinPointsPerStep = 2;
    static constexpr float StepDuration = .05f;

    GameEvent Event() const { return GetComponent<InEvent>()->Event; }

    bool IsEnable() const override { return KillPassSpec::Create(Event()).Window.IsActive(); }

    void OnWake() override {
        RecordView::OnWake();
        Listen(On::BuyOffer, &KillPassHud::OnBuyOffer);
    }
    void OnEnable() override {
        if (Event() == GameEvent::BattlePass) RunWhileActive(CheckOfferEverySecond(), Segment::Real);
        RecordView::OnEnable();  // last, because this call may deactivate the button
    }

    void OnBuyOffer(OfferType type) {
        if (type == OfferType::BattlePass) On::BuyPremium.Post();
    }

    // Ends the battle pass when its offer has ended.
    Routine CheckOfferEverySecond() {
        while (true) {
            if (Save::Offer.Dictionary.contains(OfferType::BattlePass)) Save::BattlePassVaruziv.CheckLife();
            co_await Seconds(1);
        }
    }

    // Updates the button. If the number of kills has grown, animates it from the previously displayed number.
    void Redraw() override {
        KillPassSpec spec = KillPassSpec::Create(Event());
        const RewardTrack& track = spec.Track;
        spec.Record.CanGet = track.GetProgress().LastReachedStep;
        RewardTrack::TrackPosition next = track.GetProgressToNextClaim();
        txtLevel->SetTerm("BattlePass/Next", {next.CurrentStep + 1});
        objNoti->SetActive(track.HasUnclaimedReward());
        counting.Kill();
        int from = spec.Record.OldCur;
        if (from < next.Points) Run(counting, CountUp(from, next.Points, next.Cost), {}, Segment::Real);
        else SetProgress(next.Points, next.Cost);
    }

    Routine CountUp(int from, int to, int cost) {
        int pointsPerStep = std::max(MinPointsPerStep, (to - from) / AnimationSteps);
        for (int step = 0; step < AnimationSteps; step++) {
            int shownPoints = from + step * pointsPerStep;
            if (shownPoints >= to) break;
            SetProgress(shownPoints, cost);
            co_await Seconds(StepDuration);
        }
        SetProgress(to, cost);
        Save::MarkRecordsChanged();
    }

    void SetProgress(int current, int max) {
        KillPassSpec::Create(Event()).Record.OldCur = current;
        txtProgress->SetText(Format("{0}/{1}", current, max));
        constexpr bool isAnimated = false;  // CountUp() animates the value itself
        pgb->SetValue(float(current), float(max), isAnimated);
        objNormal->SetActive(current < max);
        objComplete->SetActive(current >= max);
    }

    RoutineHandle counting;
};
COMPONENT(KillPassHud, UIBaseButtonMainMenu)
}  // namespace
