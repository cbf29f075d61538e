// Play script commands and conditions for events.
#include "engine/base/Event.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"

namespace {
EventBase& GetEvent(const std::string& name) {
    if (EventBase* event = EventBase::Find(name)) return *event;
    throw ScriptError{"there is no event " + name};
}
const ScriptCommand post("post EVENT [VALUE]", "posts an event", [](ScriptWords& words) {
    EventBase& event = GetEvent(words.ReadText());
    std::string value = words.HasMoreWords() ? words.ReadText() : "";
    if (!event.PostFromText(value)) throw ScriptError{event.Name + " does not accept the value \"" + value + "\""};
});

// For each event, the number of posts that the condition `event` has already reported.
std::map<const EventBase*, long> reportedPosts;

const ScriptCondition event("event NAME", "the event was posted since it was last asked for, or since `start`",
                            [](ScriptWords& words) {
                                const EventBase& event = GetEvent(words.ReadText());
                                bool wasPosted = event.PostCount > reportedPosts[&event];
                                if (wasPosted) reportedPosts[&event] = event.PostCount;
                                return ScriptResult{wasPosted, "no " + event.Name};
                            });

const ScriptCondition events("events NAME = NUMBER", "how often the event was posted since `start`",
                             [](ScriptWords& words) {
                                 const EventBase& event = GetEvent(words.ReadText());
                                 auto compare = words.ReadComparison();
                                 return compare(double(event.PostCount));
                             });

// The posts of an event during one step or several consecutive steps.
struct PostSeries {
    const EventBase* Event;
    long FirstStep, LastStep;
    long Count;
};
std::vector<PostSeries> history;

void PrintHistory(ScriptWords&) {
    for (auto& series : history) {
        std::printf("%8.2f s  %s", double(series.FirstStep) / Time::StepsPerSecond, series.Event->Name.c_str());
        if (series.Count > 1) std::printf(" x%ld", series.Count);
        if (series.LastStep > series.FirstStep)
            std::printf(" until %.2f s", double(series.LastStep) / Time::StepsPerSecond);
        std::printf("\n");
    }
}
const ScriptCommand dump("dump events", "prints when each event was posted", PrintHistory);
}  // namespace

void Script::RecordPostedEvents() {
    constexpr size_t none = SIZE_MAX;
    struct RecordedEvent {
        long Posts = 0;
        size_t LastSeries = none;  // index in `history`
    };
    static std::map<const EventBase*, RecordedEvent> recordedEvents;
    long step = Time::StepCount();
    for (const EventBase* event : EventBase::GetAll()) {
        if (event->PostCount == 0) continue;
        RecordedEvent& recorded = recordedEvents[event];
        long newPosts = event->PostCount - recorded.Posts;
        recorded.Posts = event->PostCount;
        if (newPosts == 0) continue;
        bool continuesSeries = recorded.LastSeries != none && history[recorded.LastSeries].LastStep >= step - 1;
        if (!continuesSeries) {
            recorded.LastSeries = history.size();
            history.push_back({event, step, step, 0});
        }
        history[recorded.LastSeries].LastStep = step;
        history[recorded.LastSeries].Count += newPosts;
    }
}
