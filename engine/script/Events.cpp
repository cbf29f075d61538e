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

// The `PostCount` that each event had when a test script last checked the condition `event NAME`. Only later posts make
// this condition true again.
std::map<const EventBase*, long> reportedPosts;

const ScriptCondition wasPostedSinceLastCheck("event NAME",
                                              "the event was posted since it was last asked for, or since `start`",
                                              [](ScriptWords& words) {
                                                  const EventBase& event = GetEvent(words.ReadNextText());
                                                  bool wasPosted = event.PostCount > reportedPosts[&event];
                                                  if (wasPosted) reportedPosts[&event] = event.PostCount;
                                                  return ScriptResult{wasPosted, "no " + event.Name};
                                              });

const ScriptCondition postCount("events NAME = NUMBER", "how often the event was posted since `start`",
                                [](ScriptWords& words) {
                                    const EventBase& event = GetEvent(words.ReadNextText());
                                    auto compare = words.ReadComparison();
                                    return compare(double(event.PostCount));
                                });

// The posts of an event during one step or several consecutive steps.
struct PostSeries {
    const EventBase* Event = nullptr;
    long FirstStep = 0, LastStep = 0;
    long Count = 0;
};
std::deque<PostSeries> history;  // a deque, so that pointers to its elements stay valid

void AddPostsToHistory(const EventBase& event, long postCount) {
    static std::map<const EventBase*, PostSeries*> latestSeriesByEvent;
    const long currentStep = Time::SimulationStepCount();
    PostSeries*& series = latestSeriesByEvent[&event];
    const bool continuesSeries = series && series->LastStep >= currentStep - 1;
    if (!continuesSeries) series = &history.emplace_back(PostSeries{.Event = &event, .FirstStep = currentStep});
    series->LastStep = currentStep;
    series->Count += postCount;
}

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
    static std::map<const EventBase*, long> recordedPostCounts;
    for (const EventBase* event : EventBase::GetAll()) {
        const bool wasEverPosted = event->PostCount > 0;
        if (!wasEverPosted) continue;
        long& recordedPostCount = recordedPostCounts[event];
        const long newPostCount = event->PostCount - recordedPostCount;
        if (newPostCount > 0) AddPostsToHistory(*event, newPostCount);
        recordedPostCount = event->PostCount;
    }
}
