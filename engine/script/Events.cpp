// Test script commands and conditions for events. Scripts can post an event, wait for it, and count its posts. After
// the app has quit, a script continues in a new process, so all counts begin at 0 again. EventHistory.cpp has the
// command `dump events`.
#include <map>

#include "engine/base/Event.h"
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

// Whether there was a post since the last call that returned true. So a script can wait for one post after the other.
bool ConsumeNewPosts(const EventBase& event) {
    static std::map<const EventBase*, long> consumedPosts;
    long& consumed = consumedPosts[&event];
    const bool hasNewPosts = event.PostCount > consumed;
    consumed = event.PostCount;
    return hasNewPosts;
}

const ScriptCondition newPost("event NAME", "the event was posted since it was last asked for, or since `start`",
                              [](ScriptWords& words) {
                                  const EventBase& event = GetEvent(words.ReadNextText());
                                  return ScriptResult{ConsumeNewPosts(event), "no " + event.Name};
                              });

const ScriptCondition postCount("events NAME = NUMBER", "how often the event was posted since `start`",
                                [](ScriptWords& words) {
                                    const EventBase& event = GetEvent(words.ReadNextText());
                                    auto comparison = words.ReadComparison();
                                    return comparison.Check(double(event.PostCount));
                                });
}  // namespace
