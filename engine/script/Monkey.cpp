// A player who has no idea what he is doing.
#include "engine/App.h"
#include "engine/base/RandomStream.h"
#include "engine/device/Translations.h"
#include "engine/screen/Button.h"
#include "engine/screen/Text.h"
#include "engine/script/Hands.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"

namespace {
constexpr double LongestWait = 60;  // seconds without anything to press
constexpr int LongestStay = 200;    // moves that change nothing about what can be pressed
constexpr size_t MovesRemembered = 7;
constexpr double TapSeconds = 1 / 30.;
constexpr size_t FewTargets = 2;  // with no more to press, something is going on that is worth watching

struct Target {
    std::string Path;
    Point At;
};

// The buttons that a finger reaches now.
std::vector<Target> Targets() {
    std::vector<Target> targets;
    for (auto& seen : Screens::GetVisibleBoxes()) {
        Object& o = seen.Source->Owner();
        if (!o.Get<Button>()) continue;
        VisibleBox aim = Script::AimAtVisiblePart(seen);
        if (Script::GetReasonNotPressable(aim).empty()) targets.push_back({Script::GetPath(o), aim.ToScreen.Origin});
    }
    return targets;
}

std::string PathsOf(const std::vector<Target>& targets) {
    std::string paths;
    for (auto& target : targets) paths += " " + target.Path;
    return paths;
}

// The name of the panel whose content this is; an empty text if it is no panel's.
std::string PanelOf(const VisibleBox& seen) {
    const Object& o = seen.Source->Owner();
    bool isContent = o.Name == "content" && seen.Source->GetLayoutSize().X >= Screen::Size().X;
    return isContent ? o.Parent()->Name : "";
}

class Monkey {
public:
    bool Tells = false;  // prints each scene and panel when he first sees it

    Monkey() {
        Translations::OnTermRequested = [this](std::string_view term) { terms.emplace(term); };
    }
    ~Monkey() { Translations::OnTermRequested = nullptr; }

    // Does one thing, waits a little, and looks at what came of it.
    void Move() {
        FindTargets();
        (this->*Choose())();
        bool isPatient = chance.NextBelow(4) == 0;
        Script::RunFor(chance.NextFraction() * (isPatient ? 1.5 : .2));
        Look();
    }

private:
    using Deed = void (Monkey::*)();
    Deed Choose() {
        static constexpr std::pair<uint32_t, Deed> percents[] = {{62, &Monkey::Tap},        {10, &Monkey::TapTwice},
                                                                 {6, &Monkey::TapAnywhere}, {12, &Monkey::Drag},
                                                                 {8, &Monkey::Back},        {2, &Monkey::GoAway}};
        if (targets.size() <= FewTargets && chance.NextBelow(3) == 0) return &Monkey::Watch;
        uint32_t drawn = chance.NextBelow(100);
        for (auto [percent, deed] : percents) {
            if (drawn < percent) return deed;
            drawn -= percent;
        }
        return &Monkey::Tap;
    }

    void Tap() { Script::Swipe(Aim("tap "), {}, TapSeconds); }
    void TapTwice() {
        Point at = Aim("tap twice ");
        Script::Swipe(at, {}, TapSeconds);
        Script::Swipe(at, {}, TapSeconds);
    }
    void TapAnywhere() { Script::Swipe(Anywhere("tap at "), {}, TapSeconds); }
    void Drag() {
        Point from = Anywhere("drag from ");
        Vec way = chance.NextPointInCircle() * Screen::Size().X * .6f;
        Script::Swipe(from, way, .1 + chance.NextFraction() / 2);
    }
    void Back() {
        Remember("back");
        Script::PressBack();
    }
    void GoAway() {
        Remember("background, foreground");
        App::SetBackground(true);
        Script::RunFor(chance.NextFraction() * 30);
        App::SetBackground(false);
    }
    // Until there is something else to press; so he sees battles end.
    void Watch() {
        constexpr int patience = 30;  // seconds
        Remember("watch");
        for (int second = 0; second < patience && App::IsRunning() && PathsOf(Targets()) == lastPaths; second++)
            Script::RunFor(1);
    }

    // He is curious: of two buttons he takes the one that he has pressed less often.
    Point Aim(const std::string& deed) {
        const Target& one = targets[chance.NextBelow(uint32_t(targets.size()))];
        const Target& other = targets[chance.NextBelow(uint32_t(targets.size()))];
        const Target& target = presses[one.Path] <= presses[other.Path] ? one : other;
        presses[target.Path]++;
        Remember(deed + target.Path);
        return target.At;
    }
    Point Anywhere(const std::string& deed) {
        Point at{chance.NextFraction() * Screen::Size().X, chance.NextFraction() * Screen::Size().Y};
        Remember(deed + std::to_string(int(at.X)) + "," + std::to_string(int(at.Y)));
        return at;
    }

    // Waits for something to press, and minds that it is not the same for ever.
    void FindTargets() {
        constexpr double glance = .25;
        targets = Targets();
        for (double waited = 0; targets.empty(); waited += glance) {
            if (waited > LongestWait) Fail("there is no way on: nothing can be pressed");
            Script::RunFor(glance);
            targets = Targets();
        }
        std::string paths = PathsOf(targets);
        stayed = paths == lastPaths ? stayed + 1 : 0;
        lastPaths = paths;
        if (stayed > LongestStay) Fail("there is no way on from" + paths);
    }

    void Look() {
        for (auto& error : Script::GetErrors()) Fail("there was an error: " + error);
        Tell("scene " + Scenes::GetCurrent());
        for (auto& seen : Screens::GetVisibleBoxes()) {
            if (std::string panel = PanelOf(seen); !panel.empty()) Tell("panel " + panel);
            Text* text = seen.Source->Owner().Get<Text>();
            if (text && !text->GetShownText().empty() && text->IsTruncated())
                Fail(Script::GetPath(text->Owner()) + " is cut: \"" + text->GetShownText() + "\"");
        }
        for (auto& term : std::exchange(terms, {}))
            if (std::string languages = Translations::GetLanguagesWithout(term); !languages.empty())
                Fail("the term \"" + term + "\" has no text in " + languages);
    }

    void Tell(const std::string& sight) {
        if (Tells && sights.insert(sight).second) std::printf("saw %s\n", sight.c_str());
    }
    void Remember(const std::string& move) {
        moves.push_back(move);
        if (moves.size() > MovesRemembered) moves.pop_front();
    }
    [[noreturn]] void Fail(std::string what) const {
        what += "\n  in the scene " + Scenes::GetCurrent() + ", after";
        for (auto& move : moves) what += "\n    " + move;
        throw ScriptError{what};
    }

    RandomStream chance{WorldRandom().NextBits() + uint64_t(Script::GetCompletedSteps())};
    std::vector<Target> targets;
    std::string lastPaths;
    int stayed = 0;
    std::set<std::string> terms;  // that were asked for since the last look
    std::deque<std::string> moves;
    std::map<std::string, int> presses;  // by the button's path
    std::set<std::string> sights;
};

void LetLoose(ScriptWords& words) {
    int moves = int(words.ReadNumber());
    Monkey monkey;
    monkey.Tells = words.SkipWord("telling");
    for (int move = Script::GetCompletedSteps() + 1; move <= moves; move++) {
        monkey.Move();
        if (!App::IsRunning()) Script::RestartCommand(move);  // he has found the way out
    }
}
const ScriptCommand monkey("monkey MOVES [telling]",
                           "plays with random input; fails at errors, cut or untranslated texts, and screens without a "
                           "way out; telling: prints all scenes and panels reached",
                           LetLoose);
}  // namespace
