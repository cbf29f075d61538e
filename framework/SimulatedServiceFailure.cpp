#include "framework/SimulatedServiceFailure.h"

#include <map>
#include <stdexcept>

#include "engine/script/Script.h"

namespace {
std::map<std::string, SimulatedServiceFailure::Kind> failures;

const ScriptCommand service(
    "service NAME fail|hang|work", "lets a service fail or never answer from the next start on, or work again",
    [](ScriptWords& words) {
        using namespace SimulatedServiceFailure;
        std::string name = words.ReadText();
        for (auto [word, kind] : {std::pair{"fail", Fails}, {"hang", Hangs}, {"work", None}})
            if (words.SkipWord(word)) return Set(name, kind);
        throw ScriptError{"a service can fail, hang or work"};
    },
    ScriptCommand::Lasting);
}  // namespace

namespace SimulatedServiceFailure {
void Set(const std::string& service, Kind kind) {
    failures[service.ends_with("Service") ? service : service + "Service"] = kind;
}

bool IsActive(const std::string& service) { return failures[service] != None; }

Task<> Apply(std::string service) {
    if (failures[service] == Fails) throw std::runtime_error("it was told to fail");
    if (failures[service] == Hangs) co_await WaitUntil{[] { return false; }};
}
}  // namespace SimulatedServiceFailure
