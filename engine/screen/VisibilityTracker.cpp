// Remembers what was on the screen during the last moments. If a button has just appeared under the player's finger,
// a tap was not meant for this button.
#include "engine/screen/VisibilityTracker.h"

#include "engine/base/Time.h"
#include "engine/screen/Reaction.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Touch.h"

namespace {
constexpr int StepsPerSnapshot = 3;

// A box that blocked touches when the snapshot was taken. Dereference the pointers only in the step of the snapshot,
// because the objects may not exist later.
struct BoxRecord {
    const Box* SourceBox;
    const Touchable* TouchTarget;  // component that would have received a touch on the box
    Transform ToScreen;
    Rect ClipArea;
    Vec Size;
    Point RestPosition;

    bool Contains(Point pixel) const {
        return ClipArea.Contains(pixel) && Rect::FromCenter({}, Size).Contains(ToScreen.ApplyInverse(pixel));
    }
};
struct Snapshot {
    double Time;
    std::vector<BoxRecord> Boxes;  // boxes from back to front
};
std::deque<Snapshot> snapshots;  // snapshots of the last GlanceTime seconds
HeldFlag isPaused;

std::map<const Object*, double> appearanceTimes;  // when the visible buttons with irreversible effects appeared

// Returns the component that would have received a touch at this pixel, or nullptr.
const Touchable* FindTarget(const Snapshot& snapshot, Point pixel) {
    auto top = std::ranges::find_if(snapshot.Boxes.rbegin(), snapshot.Boxes.rend(),
                                    [pixel](const BoxRecord& box) { return box.Contains(pixel); });
    return top == snapshot.Boxes.rend() ? nullptr : top->TouchTarget;
}

// Whether the box was at its current position when the snapshot was taken, and a touch on the box at `localPoint` would
// have reached `target`.
bool WasVisibleAtSamePosition(const Snapshot& snapshot, const Box& box, const Touchable* target, Point localPoint) {
    auto record = std::ranges::find(snapshot.Boxes, &box, &BoxRecord::SourceBox);
    if (record == snapshot.Boxes.end()) return false;
    float movedDistance = Distance(record->RestPosition, VisibilityTracker::GetUnscaledScreenPosition(box.Owner()));
    if (movedDistance > VisibilityTracker::MoveTolerance) return false;
    return FindTarget(snapshot, record->ToScreen.Apply(localPoint)) == target;
}

bool IsIrreversibleButton(const BoxRecord& box) {
    return box.TouchTarget && box.TouchTarget->IsClickIrreversible() &&
           box.SourceBox->Owner().GetComponent<Touchable>() == box.TouchTarget;
}

// Whether nothing covers the center of the box.
bool IsCenterTouchable(const BoxRecord& box, const Snapshot& snapshot) {
    const Point center = box.ToScreen.Origin;
    return FindTarget(snapshot, center) == box.TouchTarget;
}

// Returns the time at which a visible button appeared. This is the time at which the button was enabled or its center
// was uncovered, whichever was later. Scrolling does not change this time.
double GetAppearanceTime(const Box& button, double now) {
    const auto previousTime = appearanceTimes.find(&button.Owner());
    const bool wasCovered = previousTime == appearanceTimes.end();
    const double uncoveredTime = wasCovered ? now : previousTime->second;
    return std::max(uncoveredTime, button.GetLastEnabledTime());
}

// Updates the stored appearance times of buttons with irreversible effects. Removes buttons that are now covered or
// hidden.
void UpdateAppearanceTimes(const Snapshot& snapshot) {
    std::map<const Object*, double> newTimes;
    for (const BoxRecord& box : snapshot.Boxes) {
        const bool isReachableIrreversibleButton = IsIrreversibleButton(box) && IsCenterTouchable(box, snapshot);
        if (isReachableIrreversibleButton)
            newTimes[&box.SourceBox->Owner()] = GetAppearanceTime(*box.SourceBox, snapshot.Time);
    }
    appearanceTimes = std::move(newTimes);
}

void RemoveOldSnapshots() {
    const double oldestTime = Time::RealTimeNow() - Reaction::GlanceTime;
    while (!snapshots.empty() && snapshots.front().Time < oldestTime) snapshots.pop_front();
}

BoxRecord RecordBox(const VisibleBox& visibleBox) {
    const Object& object = visibleBox.SourceBox->Owner();
    return {.SourceBox = visibleBox.SourceBox,
            .TouchTarget = Screens::FindTouchableInParents(&object),
            .ToScreen = visibleBox.ToScreen,
            .ClipArea = visibleBox.ClipArea,
            .Size = visibleBox.SourceBox->GetLayoutSize(),
            .RestPosition = VisibilityTracker::GetUnscaledScreenPosition(object)};
}
}  // namespace

Point VisibilityTracker::GetUnscaledScreenPosition(const Object& object) {
    Vec position;
    for (const Object* o = &object; o; o = o->Parent()) position += o->Position - Point();
    return Point() + position;
}

ScopedHold VisibilityTracker::PauseTracking() { return isPaused.SetTemporarily(); }

void VisibilityTracker::Update() {
    const bool isSnapshotDue = !isPaused && Time::SimulationStepCount() % StepsPerSnapshot == 0;
    if (!isSnapshotDue) return;
    RemoveOldSnapshots();
    Snapshot& snapshot = snapshots.emplace_back(Time::RealTimeNow());
    for (const VisibleBox& visibleBox : Screens::GetVisibleUiBoxes()) {
        const bool blocksTouches = Screens::BlocksTouches(*visibleBox.SourceBox);
        if (blocksTouches) snapshot.Boxes.push_back(RecordBox(visibleBox));
    }
    UpdateAppearanceTimes(snapshot);
}

double VisibilityTracker::GetTimePlayerNoticedButton(const Object& button) {
    auto found = appearanceTimes.find(&button);
    return Reaction::GlanceTime + (found == appearanceTimes.end() ? Time::RealTimeNow() : found->second);
}

bool VisibilityTracker::HasPlayerHadTimeToSee(Box& box, Point boxPosition) {
    auto visible = Screens::FindVisibleUiBox(box.Owner());
    if (!visible || Time::RealTimeNow() < box.GetLastEnabledTime() + Reaction::GlanceTime) return false;
    const Touchable* target = Screens::FindTouchableInParents(&box.Owner());
    Point localPoint = visible->ToScreen.ApplyInverse(boxPosition);
    // Each snapshot must meet one of two conditions. Either a touch at `boxPosition` would have reached the same
    // component as now, even if through another box. Or the box was already visible at about its current position.
    return std::ranges::all_of(snapshots, [&](const Snapshot& snapshot) {
        return FindTarget(snapshot, boxPosition) == target ||
               WasVisibleAtSamePosition(snapshot, box, target, localPoint);
    });
}
