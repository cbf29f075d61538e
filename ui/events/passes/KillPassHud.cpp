// The menu button of a pass whose steps require kills. It shows the progress to the next step with unclaimed rewards.
// If the player has killed enemies since the last look at the button, it counts up to the new number.
#include "engine/base/Format.h"
#include "engine/screen/ProgressBar.h"
#include "framework/Events.h"
#include "panels/RecordView.h"
#include "ui/events/passes/KillPassSpec.h"
#include "ui/events/pattern/EventPart.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
class KillPassHud : public RecordView<UIBaseButtonMainMenu> {
public:
    Object *objNormal = nullptr, *objComplete = nullptr, *objNoti = nullptr;
    Text *txtProgress = nullptr, *txtLevel = nullptr;
    ProgressBar* pgb = nullptr;
    FIELDS_AFTER(UIBaseButtonMainMenu, objNormal, objComplete, objNoti, txtProgress, txtLevel, pgb)

private:
    KillPassSpec GetPass() const { return KillPassSpec::Create(GetComponent<InEvent>()->Event); }
    // The last number that the player has seen. The record stores it, so that the animation also works after a restart.
    int& LastShownPoints() const { return GetPass().Record.OldCur; }

    bool IsEnable() const override { return GetPass().Window.IsActive(); }

    // Called after each change of the player's records, so also when the number of kills has grown.
    void Redraw() override {
        const KillPassSpec pass = GetPass();
        pass.Track.SaveReachedStep();
        objNoti->SetActive(pass.Track.HasUnclaimedReward());
        const RewardTrack::StepProgress progress = pass.Track.GetProgressToNextClaim();
        txtLevel->SetText(std::to_string(progress.Step + 1));
        ShowProgress(progress);
    }

    void ShowProgress(const RewardTrack::StepProgress& progress) {
        counting.Kill();
        const bool hasGrown = progress.Points > LastShownPoints();
        if (hasGrown) Run(counting, CountUp(progress.Points, progress.Cost), Segment::Real);
        else ShowPoints(progress.Points, progress.Cost);
    }

    // Counts from the last shown points to `endPoints`. The bar is full at `requiredPoints`.
    Routine CountUp(int endPoints, int requiredPoints) {
        constexpr int maxStepCount = 10, minPointsPerStep = 2;
        constexpr float stepDuration = .05f;  // seconds
        int points = LastShownPoints();
        const int pointsPerStep = std::max(minPointsPerStep, (endPoints - points) / maxStepCount);
        for (int step = 0; step < maxStepCount && points < endPoints; step++) {
            ShowPoints(points, requiredPoints);
            co_await Seconds(stepDuration);
            points += pointsPerStep;
        }
        ShowPoints(endPoints, requiredPoints);
        Save::MarkRecordsChanged();
    }

    void ShowPoints(int points, int requiredPoints) {
        LastShownPoints() = points;
        txtProgress->SetText(Format("{0}/{1}", points, requiredPoints));
        pgb->SetValueImmediately(float(points), float(requiredPoints));  // CountUp() animates the value itself
        objNormal->SetActive(points < requiredPoints);
        objComplete->SetActive(points >= requiredPoints);
    }

    RoutineHandle counting;
};
COMPONENT(KillPassHud, UIBaseButtonMainMenu);
}  // namespace
