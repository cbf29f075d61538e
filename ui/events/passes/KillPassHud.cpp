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
        const KillPassSpec spec = KillPassSpec::Create(Event());
        const RewardTrack& track = spec.Track;
        spec.Record.CanGet = track.GetProgress().LastReachedStep;
        const RewardTrack::TrackPosition nextClaim = track.GetProgressToNextClaim();
        txtLevel->SetTerm("BattlePass/Next", {nextClaim.CurrentStep + 1});
        objNoti->SetActive(track.HasUnclaimedReward());
        counting.Kill();
        const int shownPoints = spec.Record.OldCur;
        if (shownPoints < nextClaim.Points)
            Run(counting, CountUp(shownPoints, nextClaim.Points, nextClaim.Cost), Segment::Real);
        else SetProgress(nextClaim.Points, nextClaim.Cost);
    }

    Routine CountUp(int startPoints, int endPoints, int cost) {
        constexpr int maxStepCount = 10, minPointsPerStep = 2;
        constexpr float stepDuration = .05f;  // seconds
        const int pointsPerStep = std::max(minPointsPerStep, (endPoints - startPoints) / maxStepCount);
        int shownPoints = startPoints;
        for (int step = 0; step < maxStepCount && shownPoints < endPoints; step++) {
            SetProgress(shownPoints, cost);
            co_await Seconds(stepDuration);
            shownPoints += pointsPerStep;
        }
        SetProgress(endPoints, cost);
        Save::MarkRecordsChanged();
    }

    void SetProgress(int points, int cost) {
        KillPassSpec::Create(Event()).Record.OldCur = points;
        txtProgress->SetText(Format("{0}/{1}", points, cost));
        pgb->SetValueImmediately(float(points), float(cost));  // CountUp() animates the value itself
        objNormal->SetActive(points < cost);
        objComplete->SetActive(points >= cost);
    }

    RoutineHandle counting;
};
COMPONENT(KillPassHud, UIBaseButtonMainMenu);
}  // namespace
