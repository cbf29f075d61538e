#include "framework/Architecture.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"

namespace {
// Those before it are there for each one.
const char* const Order[] = {
    "DateTimeService",         "AdService",
    "CommandBusService",       "PurchaseService",
    "MessageBusService",       "RemoteConfigService",
    "WebRequestService",       "AdjustAnalyticService",
    "FirebaseAnalyticService", "AuthenticatorService",
};
constexpr double Patience = 10;  // seconds, with all services together; after that each of them has
constexpr double LeastPatience = 1;

Task<> Forever() {
    co_await When{[] { return false; }};
}

std::map<std::string, Architecture::Trouble> spoiled;

const ScriptCommand service(
    "service NAME fail|hang|work", "lets a service fail from the next start on, or never answer, or work again",
    [](ScriptWords& words) {
        using enum Architecture::Trouble;
        std::string name = words.Text();
        for (auto [how, trouble] : {std::pair{"fail", Fails}, {"hang", Hangs}, {"work", None}})
            if (words.Take(how)) return Architecture::Spoil(name, trouble);
        throw ScriptFault{"a service can fail, hang or work"};
    },
    ScriptCommand::Lasting);
}  // namespace

Architecture& Game() {
    static Architecture game;
    return game;
}

std::vector<Architecture::Kind>& Architecture::Kinds() {
    static std::vector<Kind> kinds;
    return kinds;
}

const Architecture::Kind* Architecture::Find(const std::string& name) {
    auto found = std::ranges::find(Kinds(), name, &Kind::Name);
    return found == Kinds().end() ? nullptr : &*found;
}

void Architecture::Spoil(const std::string& name, Trouble trouble) {
    spoiled[name.ends_with("Service") ? name : name + "Service"] = trouble;
}

bool Architecture::IsSpoiled(const std::string& name) { return spoiled[name] != Trouble::None; }

Task<> Architecture::Start() {
    for (const char* name : Order)
        if (auto* kind = Find(name)) services[kind->Interface] = kind->Make();
    double patienceEnds = Time::Real() + Patience;
    for (const char* name : Order) {
        auto* kind = Find(name);
        double limit = std::max(patienceEnds, Time::Real() + LeastPatience);
        co_await Init(name, kind ? services[kind->Interface].Service : nullptr, limit);
    }
    initialized = true;
}

Task<> Architecture::Init(std::string name, IService* service, double limit) {
    std::string fault;
    try {
        Log("[Game] Init Service: " + name);
        if (!service) throw std::runtime_error("this game has none");
        if (spoiled[name] == Trouble::Fails) throw std::runtime_error("it was told to fail");
        Task<> ready = spoiled[name] == Trouble::Hangs ? Forever() : service->OnInit();
        co_await When{[&] { return ready.Done() || Time::Real() >= limit; }};
        if (ready.Done()) co_return ready.Get();
        fault = "it does not answer";
    } catch (const std::exception& e) {
        fault = e.what();
    }
    Log("[Game] " + name + " is not available: " + fault);
}
