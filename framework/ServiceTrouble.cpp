#include "framework/ServiceTrouble.h"

#include <map>
#include <stdexcept>

#include "engine/script/Script.h"

namespace {
std::map<std::string, ServiceTrouble::Kind> troubles;

const ScriptCommand service(
    "service NAME fail|hang|work", "lets a service fail from the next start on, or never answer, or work again",
    [](ScriptWords& words) {
        using namespace ServiceTrouble;
        std::string name = words.Text();
        for (auto [how, kind] : {std::pair{"fail", Fails}, {"hang", Hangs}, {"work", None}})
            if (words.Take(how)) return Set(name, kind);
        throw ScriptFault{"a service can fail, hang or work"};
    },
    ScriptCommand::Lasting);
}  // namespace

namespace ServiceTrouble {
void Set(const std::string& service, Kind kind) {
    troubles[service.ends_with("Service") ? service : service + "Service"] = kind;
}

bool Has(const std::string& service) { return troubles[service] != None; }

Task<> Suffer(std::string service) {
    if (troubles[service] == Fails) throw std::runtime_error("it was told to fail");
    if (troubles[service] == Hangs) co_await When{[] { return false; }};
}
}  // namespace ServiceTrouble
