#include "engine/base/Format.h"
#include "engine/screen/ProgressBar.h"
#include "framework/Events.h"
#include "panels/RecordView.h"
#include "ui/events/passes/KillPassSpec.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
// The menu button of a pass whose steps require kills. Visible while the pass is active. Shows the progress to the next
// step with unclaimed rewards.
class KillPassHud : public RecordView<UIBaseButtonMainMenu> {
public:
    Object *objNormal = nullptr, *objComplete = nullptr, *objNoti = nullptr;
    Text* txtProgress = nullptr;
    ProgressBar* pgb = nullptr;
    FIELDS_AFTER(UIBaseButtonMainMenu, objNormal, objComplete, objNoti, txtProgress, pgb)

private:
    GameEvent Event() const { return GetComponent<InEvent>()->Event; }

    bool IsEnable() const override { return KillPassSpec::Create(Event()).Window.IsActive(); }

    // Called after each change of the player's records, so also when the number of kills has grown.
    void Redraw() override {
        const KillPassSpec pass = KillPassSpec::Create(Event());
        StoreReachedStep(pass);
        ShowProgress(pass);
    }

    // Stores the last reached step in the record. When the pass ends, the player receives all unclaimed rewards up to
    // this step.
    static void StoreReachedStep(const KillPassSpec& pass) {
        pass.Record.CanGet = pass.Track.GetProgress().LastReachedStep;
    }

    // If the number of points has grown, animates it from the previously displayed number.
    void ShowProgress(const KillPassSpec& pass) {
        const RewardTrack::StepProgress progress = pass.Track.GetProgressToNextClaim();
        objNoti->SetActive(pass.Track.HasUnclaimedReward());
        counting.Kill();
        const int lastShownPoints = pass.Record.OldCur;  // stored, so that the animation continues after a restart
        const bool hasGrown = progress.Points > lastShownPoints;
        if (hasGrown) Run(counting, CountUp(lastShownPoints, progress.Points, progress.Cost), Segment::Real);
        else ShowAndStorePoints(progress.Points, progress.Cost);
    }

    // Counts from `startPoints` to `endPoints`. The bar is full at `requiredPoints`.
    Routine CountUp(int startPoints, int endPoints, int requiredPoints) {
        constexpr int maxStepCount = 10, minPointsPerStep = 2;
        constexpr float stepDuration = .05f;  // seconds
        const int pointsPerStep = std::max(minPointsPerStep, (endPoints - startPoints) / maxStepCount);
        int points = startPoints;
        for (int step = 0; step < maxStepCount && points < endPoints; step++) {
            ShowAndStorePoints(points, requiredPoints);
            co_await Seconds(stepDuration);
            points += pointsPerStep;
        }
        ShowAndStorePoints(endPoints, requiredPoints);
        Save::MarkRecordsChanged();
    }

    void ShowAndStorePoints(int points, int requiredPoints) {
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
