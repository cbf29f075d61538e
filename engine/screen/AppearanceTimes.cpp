/*
 * Keeps the time since which each visible button with an irreversible click could be tapped.
 * Update rebuilds the map from a snapshot and carries over times already known, so a button that
 * is missing from one update starts anew. GetTimePlayerNoticedButton adds the reaction time to the
 * stored time.
 */
#include "engine/screen/AppearanceTimes.h"

#include "engine/base/Time.h"
#include "engine/screen/Box.h"
#include "engine/screen/Reaction.h"
#include "engine/screen/ScreenSnapshot.h"
#include "engine/screen/Touch.h"

namespace {
std::map<const Object*, double> appearanceTimes;  // real times by button

bool IsIrreversibleButton(const ScreenSnapshot::BoxRecord& box) {
    // The last check skips boxes whose touches go to a button on another object.
    return box.TouchTarget && box.TouchTarget->IsClickIrreversible() &&
           box.SourceBox->Owner().GetComponent<Touchable>() == box.TouchTarget;
}

// Whether nothing covers the center of the box.
bool IsCenterTouchable(const ScreenSnapshot::BoxRecord& box, const ScreenSnapshot& snapshot) {
    const Point center = box.ToScreen.Origin;
    return snapshot.FindTarget(center) == box.TouchTarget;
}

// Returns the time at which a visible button was enabled or its center was uncovered, whichever was later.
double GetAppearanceTime(const Box& button, double now) {
    // Uncovered at 10 and last enabled at 12 gives 12.
    const auto previousTime = appearanceTimes.find(&button.Owner());
    const bool wasCovered = previousTime == appearanceTimes.end();
    const double uncoveredTime = wasCovered ? now : previousTime->second;
    return std::max(uncoveredTime, button.GetLastEnabledTime());
}
}  // namespace

void AppearanceTimes::Update(const ScreenSnapshot& snapshot) {
    std::map<const Object*, double> newTimes;
    for (const ScreenSnapshot::BoxRecord& box : snapshot.Boxes)
        if (IsIrreversibleButton(box) && IsCenterTouchable(box, snapshot))
            newTimes[&box.SourceBox->Owner()] = GetAppearanceTime(*box.SourceBox, snapshot.Time);
    // Replaced only after the loop, because GetAppearanceTime still looks up the old times.
    appearanceTimes = std::move(newTimes);
}

double AppearanceTimes::GetTimePlayerNoticedButton(const Object& button) {
    const auto found = appearanceTimes.find(&button);
    const double appearanceTime = found == appearanceTimes.end() ? Time::RealTimeNow() : found->second;
    return appearanceTime + Reaction::GlanceTime;
}
