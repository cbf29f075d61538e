// Leaves the game alone on every screen that can be reached from where a script stands, as who goes to lunch does. Each
// screen stands in a copy of the game; new ones are found by themselves.
#include <fmt/format.h>
#include <malloc.h>

#include "app/workshop/scripts/OnScreen.h"
#include "app/workshop/scripts/Report.h"
#include "engine/App.h"
#include "engine/pictures/Draw.h"
#include "engine/screen/Sight.h"
#include "engine/script/Copy.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"

namespace {
constexpr double Settles = 60, TenMinutes = 600, Hour = 3600;

// What a screen costs, by numbers that are the same on a busy machine. All that a step goes through lies in memory.
struct Cost {
    double Megabytes, Corners;  // those of a picture
};
Cost Measure() {
    App::Draw();  // what the first picture makes stays
    App::Draw();
    struct mallinfo2 memory = mallinfo2();
    return {double(memory.uordblks + memory.hblkhd) / 1e6, double(Draw::Corners())};
}

// What standing there has made dearer; nothing if all is well.
std::string StandFor(double seconds) {
    constexpr double mostMegabytes = 5, mostCorners = 1.5;
    Hold noFinger = Sight::LookAway();
    Draw::SetPixels(270, 480);
    Script::Run(Settles);
    Cost before = Measure();
    for (double stood = Settles; stood < seconds; stood *= 2) {  // what piles up has doubled at the first look
        Script::Run(stood);
        Cost now = Measure();
        if (now.Megabytes > before.Megabytes + mostMegabytes || now.Corners > before.Corners * mostCorners)
            return fmt::format("{:.0f} MB in place of {:.0f}, and {} corners a picture in place of {}", now.Megabytes,
                               before.Megabytes, now.Corners, before.Corners);
    }
    return "";
}

class Wanderer {
public:
    // Stands where that button has led to, and goes on to all that is opened from there.
    void Visit(const std::string& opener, double seconds) {
        if (HasNewPanel()) {
            std::string dearer = Script::InCopy([seconds] { return StandFor(seconds); });
            if (!dearer.empty()) throw ScriptFault{"what " + opener + " leads to takes, left alone, " + dearer};
        }
        std::string scene = Scenes::Current();
        for (auto& target : OnScreen::Targets()) {
            if (!tried.insert(target.Name).second) continue;
            Report report = ReportOfCopy([&]() -> Report {
                bool isThere = OnScreen::Press(*target.What) && Scenes::Current() == scene && !Scenes::IsHeld();
                if (isThere && !std::ranges::includes(tried, OnScreen::Buttons())) Visit(target.Name, TenMinutes);
                return {tried, panels};
            });
            tried = report[0];
            panels = report[1];
        }
    }

private:
    bool HasNewPanel() {
        size_t known = panels.size();
        for (auto& button : OnScreen::Buttons()) panels.insert(OnScreen::PanelOf(button));
        return panels.size() > known;
    }

    Lines tried, panels;
};

void LeaveAlone(ScriptWords&) {
    Script::Run(OnScreen::Settles);
    Wanderer().Visit("the start", Hour);
}
const ScriptCommand everyScreen("every screen",
                                "leaves the game alone for an hour, and then for ten minutes on each screen that can "
                                "be reached from here: it takes no more memory, and its picture no more work",
                                LeaveAlone);
}  // namespace
