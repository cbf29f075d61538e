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
        std::string name = words.ReadNextText();
        for (auto [word, kind] : {std::pair{"fail", Fails}, {"hang", Hangs}, {"work", None}})
            if (words.TrySkipWord(word)) return SetFailure(name, kind);
        throw ScriptError{"a service can fail, hang or work"};
    },
    ScriptCommand::RepeatedAfterRestart);
}  // namespace

namespace SimulatedServiceFailure {
void SetFailure(const std::string& serviceName, Kind failure) {
    failures[serviceName.ends_with("Service") ? serviceName : serviceName + "Service"] = failure;
}

bool ShouldSimulateFailure(const std::string& serviceName) { return failures[serviceName] != None; }

Task<> ThrowOrHangIfSimulated(std::string serviceName) {
    if (failures[serviceName] == Fails) throw std::runtime_error("it was told to fail");
    if (failures[serviceName] == Hangs) co_await WaitUntil{[] { return false; }};
}
}  // namespace SimulatedServiceFailure
