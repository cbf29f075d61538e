#include "app/workshop/scripts/RapidTaps.h"

#include "app/workshop/scripts/Spending.h"
#include "engine/base/Format.h"
#include "engine/screen/Screen.h"
#include "engine/script/Hands.h"
#include "engine/world/Scene.h"
#include "panels/SceneRoot.h"

std::string FindSpendingByRapidTaps(Point position, bool withTwoThumbs, std::string expectedLaterSpending) {
    constexpr double apart = .42;
    Ref<SceneRoot> scene = SceneRoot::GetCurrent();
    auto isHere = [&] { return scene && scene == SceneRoot::GetCurrent() && !Scenes::HasPreloaded(); };
    Point opposite = Point() + (Screen::Size() - (position - Point()));
    Spending spending;
    auto open = scene->AndroidBackButton.GetKeys();
    bool isSame = true;
    for (double since = 0; since < RapidTapDuration && isHere(); since += apart) {
        isSame &= open == scene->AndroidBackButton.GetKeys();
        if (withTwoThumbs) Script::TapRepeatedly({position, opposite}, apart, apart / 2);
        else Script::TapRepeatedly({position}, apart, apart);
        std::string spent = spending.GetNewSpending();
        if (!spent.empty() && spent == expectedLaterSpending) expectedLaterSpending.clear();
        else if (!isSame && !spent.empty()) return Format("after {0} s", since) + spent;
    }
    return "";
}
