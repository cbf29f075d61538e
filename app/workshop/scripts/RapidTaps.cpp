#include "app/workshop/scripts/RapidTaps.h"

#include "app/workshop/scripts/SpendingMonitor.h"
#include "engine/base/Format.h"
#include "engine/screen/Reaction.h"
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

// All open panels handle the back key.
std::vector<Object*> GetOpenPanels(const SceneRoot& scene) { return scene.AndroidBackButton.GetHandlerOwners(); }

bool IsCurrentScene(const Ref<SceneRoot>& scene) {
    return scene && scene == SceneRoot::GetCurrent() && !Scenes::HasPreloadedScene();
}
}  // namespace

std::string DescribeSpendingByRapidTaps(Point tapPosition, Thumbs thumbCount, const std::string& expectedSpendingText) {
    constexpr double tapInterval = .42;  // seconds
    static_assert(tapInterval < Reaction::TapPause, "the player must not seem to pause between the taps");
    const Ref<SceneRoot> scene = SceneRoot::GetCurrent();
    const std::vector<Object*> initialPanels = GetOpenPanels(*scene);
    SpendingMonitor spendingMonitor;
    std::string remainingExpectedSpending = expectedSpendingText;  // is expected only once
    bool hitsOtherPanel = false;
    for (double elapsed = 0; elapsed < RapidTapDuration && IsCurrentScene(scene); elapsed += tapInterval) {
        if (GetOpenPanels(*scene) != initialPanels) hitsOtherPanel = true;
        TapWithEachThumb(tapPosition, thumbCount, tapInterval);
        const std::string spending = spendingMonitor.DescribeNewSpending();
        const bool isExpected = spending == remainingExpectedSpending;
        const bool isAccidental = hitsOtherPanel && !spending.empty() && !isExpected;
        if (isAccidental) return Format("after {0} s", elapsed) + spending;
        if (isExpected) remainingExpectedSpending.clear();
    }
    return "";
}
