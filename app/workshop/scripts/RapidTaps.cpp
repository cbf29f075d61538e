#include "app/workshop/scripts/RapidTaps.h"

#include "app/workshop/scripts/SpendingMonitor.h"
#include "engine/base/Format.h"
#include "engine/screen/Screen.h"
#include "engine/script/Hands.h"
#include "engine/world/Scene.h"
#include "panels/SceneRoot.h"

std::string FindAccidentalSpending(Point tapPosition, bool withTwoThumbs, std::string expectedSpending) {
    constexpr double interval = .42;
    Ref<SceneRoot> scene = SceneRoot::GetCurrent();
    auto isSameScene = [&] { return scene && scene == SceneRoot::GetCurrent() && !Scenes::HasPreloadedScene(); };
    Point oppositePosition = Point() + (Screen::Size() - (tapPosition - Point()));
    SpendingMonitor spending;
    auto openPanels = scene->AndroidBackButton.GetHandlerOwners();
    bool hasSamePanels = true;
    for (double elapsed = 0; elapsed < RapidTapDuration && isSameScene(); elapsed += interval) {
        hasSamePanels &= openPanels == scene->AndroidBackButton.GetHandlerOwners();
        if (withTwoThumbs) Script::TapRepeatedly({tapPosition, oppositePosition}, interval, interval / 2);
        else Script::TapRepeatedly({tapPosition}, interval, interval);
        std::string spent = spending.DescribeNewSpending();
        if (!spent.empty() && spent == expectedSpending) expectedSpending.clear();
        else if (!hasSamePanels && !spent.empty()) return Format("after {0} s", elapsed) + spent;
    }
    return "";
}
