#include "app/workshop/scripts/Hammer.h"

#include "app/workshop/scripts/Spending.h"
#include "engine/base/Format.h"
#include "engine/screen/Screen.h"
#include "engine/script/Hands.h"
#include "engine/world/Scene.h"
#include "panels/SceneRoot.h"

std::string SpentByHammering(Point at, bool withBothThumbs, std::string costsLater) {
    constexpr double apart = .42;
    Ref<SceneRoot> scene = SceneRoot::Current();
    auto isHere = [&] { return scene && scene == SceneRoot::Current() && !Scenes::HasPreloaded(); };
    Point opposite = Point() + (Screen::Size() - (at - Point()));
    Spending spending;
    auto open = scene->AndroidBackButton.Keys();
    bool isSame = true;
    for (double since = 0; since < HammerSeconds && isHere(); since += apart) {
        isSame &= open == scene->AndroidBackButton.Keys();
        if (withBothThumbs) Script::TapRepeatedly({at, opposite}, apart, apart / 2);
        else Script::TapRepeatedly({at}, apart, apart);
        std::string spent = spending.Tell();
        if (!spent.empty() && spent == costsLater) costsLater.clear();
        else if (!isSame && !spent.empty()) return Format("after {0} s", since) + spent;
    }
    return "";
}
