#include "app/workshop/scripts/RapidTaps.h"

#include "app/workshop/scripts/SpendingMonitor.h"
#include "engine/base/Format.h"
#include "engine/screen/Screen.h"
#include "engine/script/Hands.h"
#include "engine/world/Scene.h"
#include "panels/SceneRoot.h"

namespace {
// Taps once with each thumb. Takes `duration` seconds.
void TapWithEachThumb(Point position, Thumbs thumbs, double duration) {
    const Point oppositePosition{Screen::Size().X - position.X, Screen::Size().Y - position.Y};
    if (thumbs == Thumbs::One) Script::TapRepeatedly({position}, duration, duration);
    else Script::TapRepeatedly({position, oppositePosition}, duration, duration / 2);
}

bool IsCurrentScene(const Ref<SceneRoot>& scene) {
    return scene && scene == SceneRoot::GetCurrent() && !Scenes::HasPreloadedScene();
}
}  // namespace

std::string FindAccidentalSpending(Point tapPosition, Thumbs thumbs, std::string expectedSpending) {
    constexpr double interval = .42;  // seconds
    const Ref<SceneRoot> scene = SceneRoot::GetCurrent();
    const std::vector<Object*> initialPanels = scene->AndroidBackButton.GetHandlerOwners();
    SpendingMonitor spendingMonitor;
    bool havePanelsChanged = false;
    for (double elapsed = 0; elapsed < RapidTapDuration && IsCurrentScene(scene); elapsed += interval) {
        if (scene->AndroidBackButton.GetHandlerOwners() != initialPanels) havePanelsChanged = true;
        TapWithEachThumb(tapPosition, thumbs, interval);
        const std::string spending = spendingMonitor.DescribeNewSpending();
        const bool isExpected = spending == expectedSpending;
        if (!spending.empty() && !isExpected && havePanelsChanged) return Format("after {0} s", elapsed) + spending;
        if (isExpected) expectedSpending.clear();
    }
    return "";
}
