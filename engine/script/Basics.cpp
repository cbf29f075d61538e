// What scripts say about time, events and the scene.
#include "engine/App.h"
#include "engine/DateTime.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "engine/script/Script.h"

namespace {
// Reads a question and answers it, turned round after `no`.
ScriptAnswer Ask(ScriptWords& words) {
    bool no = words.Take("no");
    ScriptAnswer answer = Script::ReadQuestion(words).Ask(words);
    answer.Holds = answer.Holds != no;
    return answer;
}

const ScriptCommand expect("expect QUESTION", "demands that something is so", [](ScriptWords& words) {
    ScriptAnswer answer = Ask(words);
    if (!answer.Holds) throw ScriptFault{"there was " + answer.Found};
});

void Until(ScriptWords& words) {
    const ScriptWords question = words;
    ScriptAnswer answer = Ask(words);
    double limit = words.More() ? words.Number() : 10;
    auto askAgain = [&] {
        ScriptWords again = question;
        return Ask(again);
    };
    if (!answer.Holds) answer = Script::Wait(askAgain, limit);
    if (!answer.Holds) throw ScriptFault{"after that time there was " + answer.Found};
}
const ScriptCommand until("until QUESTION [SECONDS]", "lets time pass until something is so, 10 s at most", Until);

const ScriptCommand run(
    "run SECONDS", "lets time pass", [](ScriptWords& words) { Script::Run(words.Number()); }, ScriptCommand::Always);

// ---- events ------------------------------------------------------------------------------------------------

EventBase& EventNamed(const std::string& name) {
    if (EventBase* event = EventBase::Find(name)) return *event;
    throw ScriptFault{"there is no event " + name};
}

const ScriptCommand post("post EVENT [VALUE]", "posts an event", [](ScriptWords& words) {
    EventBase& event = EventNamed(words.Text());
    std::string payload = words.More() ? words.Text() : "";
    if (!event.PostText(payload)) throw ScriptFault{event.Name + " does not carry \"" + payload + "\""};
});

// How many posts `until event` has already waited for.
std::map<const EventBase*, long> awaited;

const ScriptQuestion event("event NAME", "it was posted, and not waited for since", [](ScriptWords& words) {
    const EventBase& event = EventNamed(words.Text());
    bool posted = event.Posts > awaited[&event];
    if (posted) awaited[&event] = event.Posts;
    return ScriptAnswer{posted, "no " + event.Name};
});

const ScriptQuestion events("events NAME = NUMBER", "it was posted so often since `start`", [](ScriptWords& words) {
    const EventBase& event = EventNamed(words.Text());
    return words.Compare(double(event.Posts));
});

const ScriptQuestion scene("scene NAME", "this scene plays",
                           [](ScriptWords& words) { return words.Compare(Scenes::Current()); });

const ScriptCommand dump("dump events", "prints how often each event was posted", [](ScriptWords&) {
    for (const EventBase* event : EventBase::All())
        if (event->Posts) std::printf("%s %ld\n", event->Name.c_str(), event->Posts);
});
}  // namespace
