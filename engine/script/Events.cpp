// Test script commands and conditions for events. Scripts can post an event, wait for it, count its posts, and print
// when all events were posted. After the app has quit, a script continues in a new process, so all counts begin at 0
// again.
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
std::deque<PostSeries> history;  // for `dump events`; a deque, so that pointers to its elements stay valid

// The part of the history that belongs to an event.
struct RecordedPosts {
    long Count = 0;
    PostSeries* LatestSeries = nullptr;
};
std::map<const EventBase*, RecordedPosts> recordedPosts;

std::map<const EventBase*, long> reportedCounts;  // number of posts when the condition `event NAME` was last true

// Each post makes this condition true only once, so that a script can wait for the next one.
ScriptResult WasPostedSinceLastCheck(ScriptWords& words) {
    const EventBase& event = GetEvent(words.ReadNextText());
    long& reportedCount = reportedCounts[&event];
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
        RecordedPosts& recorded = recordedPosts[event];
        const long newPostCount = event->PostCount - recorded.Count;
        if (newPostCount <= 0) continue;
        recorded.Count = event->PostCount;
        const bool continuesSeries = recorded.LatestSeries && recorded.LatestSeries->LastStep >= currentStep - 1;
        if (!continuesSeries) {
            history.push_back({.Event = event, .FirstStep = currentStep});
            recorded.LatestSeries = &history.back();
        }
        recorded.LatestSeries->LastStep = currentStep;
        recorded.LatestSeries->Count += newPostCount;
    }
}
