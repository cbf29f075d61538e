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
    Text* txtProgress = nullptr;
    ProgressBar* pgb = nullptr;
    FIELDS_AFTER(UIBaseButtonMainMenu, objNormal, objComplete, objNoti, txtProgress, pgb)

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

    // Called after each change of the player's records, so also when the number of kills has grown.
    void Redraw() override {
        const KillPassSpec pass = KillPassSpec::Create(Event());
        // The record stores the reached step, because the player receives the rewards up to this step if they are still
        // unclaimed when the pass ends.
        pass.Record.ReachedStep = pass.Track.GetProgress().LastReachedStep;
        ShowProgress(pass);
    }

    // If the number of points has grown, animates it from the previously displayed number.
    void ShowProgress(const KillPassSpec& pass) {
        const RewardTrack::StepProgress progress = pass.Track.GetProgressToNextClaim();
        objNoti->SetActive(pass.Track.HasUnclaimedReward());
        counting.Kill();
        const int lastShownPoints = pass.Record.OldCur;
        const bool hasGrown = progress.Points > lastShownPoints;
        if (hasGrown) Run(counting, CountUp(lastShownPoints, progress.Points, progress.Cost), Segment::Real);
        else ShowAndRememberPoints(progress.Points, progress.Cost);
    }

    // Counts from `startPoints` to `endPoints`. The bar is full at `requiredPoints`.
    Routine CountUp(int startPoints, int endPoints, int requiredPoints) {
        constexpr int maxStepCount = 10, minPointsPerStep = 2;
        constexpr float stepDuration = .05f;  // seconds
        const int pointsPerStep = std::max(minPointsPerStep, (endPoints - startPoints) / maxStepCount);
        int points = startPoints;
        for (int step = 0; step < maxStepCount && points < endPoints; step++) {
            ShowAndRememberPoints(points, requiredPoints);
            co_await Seconds(stepDuration);
            points += pointsPerStep;
        }
        ShowAndRememberPoints(endPoints, requiredPoints);
        Save::MarkRecordsChanged();  // saves the remembered points
    }

    // Displays the points and stores them, so that the next animation starts with this number, even after a restart.
    void ShowAndRememberPoints(int points, int requiredPoints) {
        KillPassSpec::Create(Event()).Record.OldCur = points;
        txtProgress->SetText(Format("{0}/{1}", points, requiredPoints));
        pgb->SetValueImmediately(float(points), float(requiredPoints));  // CountUp() animates the value itself
        objNormal->SetActive(points < requiredPoints);
        objComplete->SetActive(points >= requiredPoints);
    }

    RoutineHandle counting;
};
COMPONENT(KillPassHud, UIBaseButtonMainMenu);
}  // namespace
