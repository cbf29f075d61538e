// Remembers what was on the screen during the last moments. If a button has just appeared under the player's finger,
// a tap was not meant for this button.
#include "engine/screen/VisibilityTracker.h"

#include "engine/base/Time.h"
#include "engine/screen/AppearanceTimes.h"
#include "engine/screen/Reaction.h"
#include "engine/screen/Screen.h"
#include "engine/screen/ScreenSnapshot.h"

namespace {
constexpr int StepsPerSnapshot = 3;

std::deque<ScreenSnapshot> snapshots;  // snapshots of the last GlanceTime seconds
HeldFlag isPaused;

void RemoveOldSnapshots() {
    const double oldestTime = Time::RealTimeNow() - Reaction::GlanceTime;
    while (!snapshots.empty() && snapshots.front().Time < oldestTime) snapshots.pop_front();
}

// Whether the box was at about its current position when the snapshot was taken, and a touch on the box at `localPoint`
// would have reached `target`.
bool WasVisibleAtSamePosition(const ScreenSnapshot& snapshot, const Box& box, const Touchable* target,
                              Point localPoint) {
    const auto record = std::ranges::find(snapshot.Boxes, &box, &ScreenSnapshot::BoxRecord::SourceBox);
    if (record == snapshot.Boxes.end()) return false;
    const Point currentPosition = VisibilityTracker::GetUnscaledScreenPosition(box.Owner());
    if (Distance(record->RestPosition, currentPosition) > VisibilityTracker::MoveTolerance) return false;
    return snapshot.FindTarget(record->ToScreen.Apply(localPoint)) == target;
}
}  // namespace

void VisibilityTracker::Update() {
    const bool isSnapshotDue = !isPaused && Time::SimulationStepCount() % StepsPerSnapshot == 0;
    if (!isSnapshotDue) return;
    RemoveOldSnapshots();
    snapshots.push_back(ScreenSnapshot::Take());
    AppearanceTimes::Update(snapshots.back());
}

ScopedHold VisibilityTracker::PauseTracking() { return isPaused.SetTemporarily(); }

bool VisibilityTracker::HasPlayerHadTimeToSee(Box& box, Point touchedPixel) {
    const auto visibleBox = Screens::FindVisibleUiBox(box.Owner());
    const bool wasJustEnabled = Time::RealTimeNow() < box.GetLastEnabledTime() + Reaction::GlanceTime;
    if (!visibleBox || wasJustEnabled) return false;
    const Touchable* target = Screens::FindTouchableInParents(&box.Owner());
    const Point localPoint = visibleBox->ToScreen.ApplyInverse(touchedPixel);
    // Each snapshot must meet one of two conditions. Either the touch would have reached the same component as now,
    // even if through another box. Or the box was already visible at about its current position.
    return std::ranges::all_of(snapshots, [&](const ScreenSnapshot& snapshot) {
        return snapshot.FindTarget(touchedPixel) == target ||
               WasVisibleAtSamePosition(snapshot, box, target, localPoint);
    });
}

Point VisibilityTracker::GetUnscaledScreenPosition(const Object& object) {
    Vec position;
    for (const Object* current = &object; current; current = current->Parent()) position += current->Position.ToVec();
    return Point() + position;
}
