// Presses every button that can be reached from where a script stands, and every one that those bring, once and twice.
// Each trial runs in a copy of the game, so that it leaves nothing behind for the next; new screens are tried by
// themselves.
#include "engine/base/Time.h"
#include "engine/screen/Button.h"
#include "engine/screen/Scroll.h"
#include "engine/screen/Text.h"
#include "engine/script/Copy.h"
#include "engine/script/Hands.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"
#include "save/RecordList.h"

namespace {
constexpr double Settles = 1.2;  // seconds after which what a tap has brought stands still
constexpr int RowsTried = 2;     // of those that a list makes from one template
constexpr double TapSeconds = .05, BetweenTaps = .1;

using Lines = std::set<std::string>;

std::string Joined(const Lines& lines) {
    std::string all;
    for (auto& line : lines) all += line + "\n";
    return all;
}
Lines Split(const std::string& text) {
    Lines lines;
    for (size_t at = 0, end; (end = text.find('\n', at)) != text.npos; at = end + 1)
        lines.insert(text.substr(at, end - at));
    return lines;
}

// What is in one and not in the other, the first few of it.
std::string Difference(const Lines& before, const Lines& after) {
    constexpr int told = 6;
    std::string text;
    int count = 0;
    for (auto& line : before)
        if (!after.contains(line) && ++count <= told) text += "  - " + line;
    for (auto& line : after)
        if (!before.contains(line) && ++count <= told) text += "  + " + line;
    return count > told ? text + "  and " + std::to_string(count - told) + " more" : text;
}

// All that is kept of the player, one line for each member.
void Write(const Value& v, const std::string& path, Lines& to) {
    if (auto* map = v.AsMap()) {
        for (auto& [name, member] : *map) Write(member, path + "." + name, to);
    } else if (auto* list = v.AsList()) {
        for (size_t i = 0; i < list->size(); i++) Write((*list)[i], path + "." + std::to_string(i), to);
    } else {
        to.insert(path + " " + v.ToText());
    }
}
Lines Possessions() {
    Lines all{"scene " + Scenes::Current() + (Scenes::IsHeld() ? ", about to end" : "")};
    for (auto& record : AllRecords()) Write(record.Write(), record.Name, all);
    return all;
}

struct Target {
    std::string Name;
    Object* What;
};

// The buttons that are on the screen or can be scrolled into it.
std::vector<Target> Targets() {
    std::vector<Target> targets;
    std::map<std::string, int> count;
    for (auto& seen : Screens::See()) {
        Object& o = seen.What->Owner();
        auto* button = o.Get<Button>();
        if (!button || !button->IsLive() || !button->Interactable) continue;
        std::string name = Script::PathOf(o);
        int number = ++count[name];
        if (number > RowsTried) continue;
        bool isScrolled = seen.Cut.IsEmpty() || !seen.Cut.Has(seen.Place.Origin);
        if (!isScrolled && !Script::WhyNotPress(Script::AimAt(seen)).empty()) continue;
        targets.push_back({name + "#" + std::to_string(number), &o});
    }
    return targets;
}
Lines NamesOf(const std::vector<Target>& targets) {
    Lines names;
    for (auto& target : targets) names.insert(target.Name);
    return names;
}

// Where a finger reaches it, if need be after scrolling.
std::optional<Point> Reach(Object& o) {
    auto find = [&]() -> std::optional<Point> {
        auto seen = Screens::Find(o);
        if (!seen) return {};
        SeenBox aim = Script::AimAt(*seen);
        if (!Script::WhyNotPress(aim).empty()) return {};
        return aim.Place.Origin;
    };
    if (auto there = find()) return there;
    for (Scroll* list = o.GetAbove<Scroll>(); list; list = list->Owner().Parent()->GetAbove<Scroll>()) list->Show(o, 0);
    Script::Run(.5);
    return find();
}

bool Press(Object& o, int times = 1) {
    auto at = Reach(o);
    if (!at) return false;
    Script::Touch(*at, {}, TapSeconds);
    Script::Run(BetweenTaps);
    if (times > 1) Script::Touch(*at, {}, TapSeconds);
    else Script::Run(TapSeconds + Time::Step);
    Script::Run(Settles);
    return true;
}

class Walker {
public:
    // `way`: what was pressed last on the way here.
    void Walk(const std::string& way) {
        for (auto& target : Targets()) {
            if (!tried.insert(target.Name).second) continue;
            try {
                TryTwice(target, way);
                Enter(target, way);
            } catch (const ScriptFault& fault) {
                faults.insert(way + " > " + target.Name + ": " + fault.What);
            }
        }
    }
    const Lines& Faults() const { return faults; }

private:
    void TryTwice(const Target& target, const std::string& way) {
        auto after = [&](int times) {
            return Split(Script::InCopy([&] { return Press(*target.What, times) ? Joined(Possessions()) : ""; }));
        };
        std::string more = Difference(after(1), after(2));
        if (!more.empty()) faults.insert(way + " > " + target.Name + ": a second tap changes" + more);
    }

    // Goes on with what it brings, if that is new.
    void Enter(const Target& target, const std::string& way) {
        std::string scene = Scenes::Current();
        std::string learnt = Script::InCopy([&]() -> std::string {
            if (!Press(*target.What) || Scenes::Current() != scene || Scenes::IsHeld()) return "";
            Lines names = NamesOf(Targets());
            if (std::ranges::includes(tried, names)) return "";
            Walk(target.Name);
            return Joined(tried) + "=\n" + Joined(faults);
        });
        size_t end = learnt.find("=\n");
        if (end == learnt.npos) return;
        tried = Split(learnt.substr(0, end));
        faults = Split(learnt.substr(end + 2));
    }

    Lines tried, faults;
};

void TapTwice(ScriptWords&) {
    Script::Run(Settles);
    Walker walker;
    walker.Walk("from here");
    if (!walker.Faults().empty()) throw ScriptFault{"\n" + Joined(walker.Faults())};
}
const ScriptCommand doubleTaps("double taps",
                               "presses every button that can be reached from here, and every one that those bring: a "
                               "second tap right behind the first may change nothing that the player has",
                               TapTwice);
}  // namespace
