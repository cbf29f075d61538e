// Test script commands and conditions for events.
#include "engine/base/Event.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"

namespace {
EventBase& GetEvent(const std::string& name) {
    if (EventBase* event = EventBase::Find(name)) return *event;
    throw ScriptError{"there is no event " + name};
}

const ScriptCommand post("post EVENT [VALUE]", "posts an event", [](ScriptWords& words) {
    EventBase& event = GetEvent(words.ReadNextText());
    std::string value = words.HasMoreWords() ? words.ReadNextText() : "";
    if (!event.PostWithParsedArgument(value))
        throw ScriptError{event.Name + " does not accept the value \"" + value + "\""};
});

// The posts of an event during one step or several consecutive steps.
struct PostSeries {
    const EventBase* Event = nullptr;
    long FirstStep = 0, LastStep = 0;
    long Count = 0;
};
std::deque<PostSeries> history;  // a deque, so that pointers to its elements stay valid

// What scripts know about an event.
struct KnownPosts {
    long ReportedCount = 0;              // posts before the condition `event NAME` was last true
    long RecordedCount = 0;              // posts in `history`
    PostSeries* LatestSeries = nullptr;  // in `history`
};
std::map<const EventBase*, KnownPosts> knownPosts;

// Each post makes this condition true only once, so that a script can wait for the next one.
ScriptResult WasPostedSinceLastCheck(ScriptWords& words) {
    const EventBase& event = GetEvent(words.ReadNextText());
    long& reportedCount = knownPosts[&event].ReportedCount;
    const bool wasPosted = event.PostCount > reportedCount;
    if (wasPosted) reportedCount = event.PostCount;
    return {wasPosted, "no " + event.Name};
}
const ScriptCondition eventCondition("event NAME", "the event was posted since it was last asked for, or since `start`",
                                     WasPostedSinceLastCheck);

const ScriptCondition postCount("events NAME = NUMBER", "how often the event was posted since `start`",
                                [](ScriptWords& words) {
                                    const EventBase& event = GetEvent(words.ReadNextText());
                                    auto comparison = words.ReadComparison();
                                    return comparison.Check(double(event.PostCount));
                                });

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

// Called after each step of the game.
void Script::RecordPostedEvents() {
    const long currentStep = Time::SimulationStepCount();
    for (const EventBase* event : EventBase::GetAll()) {
        const bool wasEverPosted = event->PostCount > 0;
        if (!wasEverPosted) continue;
        KnownPosts& known = knownPosts[event];
        const long newPostCount = event->PostCount - std::exchange(known.RecordedCount, event->PostCount);
        if (newPostCount <= 0) continue;
        PostSeries*& series = known.LatestSeries;
        const bool continuesSeries = series && series->LastStep >= currentStep - 1;
        if (!continuesSeries) series = &history.emplace_back(PostSeries{.Event = event, .FirstStep = currentStep});
        series->LastStep = currentStep;
        series->Count += newPostCount;
    }
}
