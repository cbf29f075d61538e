#include "app/workshop/scripts/RapidTaps.h"

#include "app/workshop/scripts/Spending.h"
#include "engine/base/Format.h"
#include "engine/screen/Screen.h"
#include "engine/script/Hands.h"
#include "engine/world/Scene.h"
#include "panels/SceneRoot.h"

std::string FindSpendingByRapidTaps(Point position, bool withTwoThumbs, std::string expectedLaterSpending) {
    constexpr double interval = .42;
    Ref<SceneRoot> scene = SceneRoot::GetCurrent();
    auto isSameScene = [&] { return scene && scene == SceneRoot::GetCurrent() && !Scenes::HasPreloaded(); };
    Point oppositePosition = Point() + (Screen::Size() - (position - Point()));
    Spending spending;
    auto openPanels = scene->AndroidBackButton.GetKeys();
    bool hasSamePanels = true;
    for (double elapsed = 0; elapsed < RapidTapDuration && isSameScene(); elapsed += interval) {
        hasSamePanels &= openPanels == scene->AndroidBackButton.GetKeys();
        if (withTwoThumbs) Script::TapRepeatedly({position, oppositePosition}, interval, interval / 2);
        else Script::TapRepeatedly({position}, interval, interval);
        std::string spent = spending.GetNewSpending();
        if (!spent.empty() && spent == expectedLaterSpending) expectedLaterSpending.clear();
        else if (!hasSamePanels && !spent.empty()) return Format("after {0} s", elapsed) + spent;
    }
    return "";
}
