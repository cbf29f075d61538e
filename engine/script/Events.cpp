// What scripts say about events.
#include "engine/base/Event.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"

namespace {
EventBase& EventNamed(const std::string& name) {
    if (EventBase* event = EventBase::Find(name)) return *event;
    throw ScriptError{"there is no event " + name};
}
const ScriptCommand post("post EVENT [VALUE]", "posts an event", [](ScriptWords& words) {
    EventBase& event = EventNamed(words.ReadText());
    std::string payload = words.HasMore() ? words.ReadText() : "";
    if (!event.PostFromText(payload)) throw ScriptError{event.Name + " does not carry \"" + payload + "\""};
});

// How many posts `until event` has already waited for.
std::map<const EventBase*, long> awaited;

const ScriptCondition event("event NAME", "the event was posted since it was last asked for, or since `start`",
                            [](ScriptWords& words) {
                                const EventBase& event = EventNamed(words.ReadText());
                                bool posted = event.Posts > awaited[&event];
                                if (posted) awaited[&event] = event.Posts;
                                return ScriptResult{posted, "no " + event.Name};
                            });

const ScriptCondition events("events NAME = NUMBER", "how often the event was posted since `start`",
                             [](ScriptWords& words) {
                                 const EventBase& event = EventNamed(words.ReadText());
                                 auto compare = words.ReadComparison();
                                 return compare(double(event.Posts));
                             });

// Posts in one step, or in several without a pause.
struct Posts {
    const EventBase* What;
    long From, To;  // steps
    long Count;
};
std::vector<Posts> history;

void Dump(ScriptWords&) {
    for (auto& posts : history) {
        std::printf("%8.2f s  %s", double(posts.From) / Time::StepsPerSecond, posts.What->Name.c_str());
        if (posts.Count > 1) std::printf(" x%ld", posts.Count);
        if (posts.To > posts.From) std::printf(" until %.2f s", double(posts.To) / Time::StepsPerSecond);
        std::printf("\n");
    }
}
const ScriptCommand dump("dump events", "prints when each event was posted", Dump);
}  // namespace

void Script::RecordEvents() {
    struct Seen {
        long Posts = 0;
        size_t Last = 0;  // in the history, counted from 1
    };
    static std::map<const EventBase*, Seen> seen;
    for (const EventBase* event : EventBase::GetAll()) {
        if (event->Posts == 0) continue;
        Seen& before = seen[event];
        long count = event->Posts - std::exchange(before.Posts, event->Posts);
        if (count == 0) continue;
        if (before.Last == 0 || history[before.Last - 1].To < Time::StepCount() - 1) {
            history.push_back({event, Time::StepCount(), Time::StepCount(), 0});
            before.Last = history.size();
        }
        history[before.Last - 1].To = Time::StepCount();
        history[before.Last - 1].Count += count;
    }
}
