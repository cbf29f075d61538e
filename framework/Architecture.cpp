#include "framework/Architecture.h"

#include <algorithm>

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"

namespace {
// In this order they hear what becomes of the app, and get ready where their priority is the same.
const char* const Discovered[] = {
    "AdService",
    "CommandBusService",
    "DateTimeService",
    "PurchaseService",
    "MessageBusService",
    "RemoteConfigService",
    "WebRequestService",
    "AdjustAnalyticService",
    "FirebaseAnalyticService",
    "AuthenticatorService",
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

std::vector<Architecture::Kind>& Architecture::Kinds() {
    static std::vector<Kind> kinds;
    return kinds;
}

bool Architecture::Know(Kind kind) {
    if (std::ranges::count(Kinds(), kind.Interface, &Kind::Interface) > 0)
        throw std::logic_error("There is another service like " + kind.Name);
    Kinds().push_back(std::move(kind));
    return true;
}

void Architecture::Spoil(const std::string& name, Trouble trouble) {
    spoiled[name.ends_with("Service") ? name : name + "Service"] = trouble;
}

bool Architecture::IsSpoiled(const std::string& name) { return spoiled[name] != Trouble::None; }

Task<> Architecture::Start() {
    try {
        co_await OnPreInitialize();
        co_await OnInitialize();
        co_await OnPostInitialize();
    } catch (const std::exception& e) {
        LogException("[Game] Its start", e);
    }
    initialized = true;
}

Task<> Architecture::OnInitialize() {
    std::ranges::stable_sort(Kinds(), {}, [](auto& kind) { return std::ranges::find(Discovered, kind.Name); });
    std::vector<std::pair<std::string, IService*>> turns;
    for (const Kind& kind : Kinds())
        if (IService* made = Make(kind)) turns.emplace_back(kind.Name, made);
    std::ranges::stable_sort(turns, {}, [](auto& turn) { return turn.second->Priority(); });
    double patienceEnds = Time::Real() + Patience;
    for (auto& [name, service] : turns)
        co_await Init(name, service, std::max(patienceEnds, Time::Real() + LeastPatience));
}

IService* Architecture::Make(const Kind& kind) {
    try {
        Running made = kind.Make();
        Add(made);
        return made.Service;
    } catch (const std::exception& e) {
        LogWarning("[Game] " + kind.Name + " is not available: " + e.what());
        return nullptr;
    }
}

Task<> Architecture::Init(std::string name, IService* service, double limit) {
    std::string fault;
    try {
        Log("[Game] Init Service: " + name);
        if (spoiled[name] == Trouble::Fails) throw std::runtime_error("it was told to fail");
        Task<> ready = spoiled[name] == Trouble::Hangs ? Forever() : service->OnInit(*this);
        co_await When{[&] { return ready.Done() || Time::Real() >= limit; }};
        if (ready.Done()) co_return ready.Get();
        fault = "it does not answer";
    } catch (const std::exception& e) {
        fault = e.what();
    }
    LogWarning("[Game] " + name + " is not available: " + fault);
}

void* Architecture::Find(std::type_index interface) const {
    if (isDestroyed) {
        LogError("[Architecture] Game is already destroyed. Please check IsDestroyed before accessing instance.");
        return nullptr;
    }
    auto found = std::ranges::find(services, interface, &Running::Interface);
    return found == services.end() ? nullptr : found->As;
}

bool Architecture::Add(Running service) {
    auto known = std::ranges::find(services, service.Interface, &Running::Interface);
    if (known == services.end()) {
        services.push_back(service);
        return true;
    }
    *known = service;
    return false;
}

void Architecture::Register(Running service) {
    if (Add(service)) service.Service->OnInit(*this);
}

void Architecture::Pause(bool on) {
    if (std::exchange(isPaused, on) != on) Tell(on ? &IService::OnPause : &IService::OnResume);
}

void Architecture::Tell(void (IService::*what)()) {
    for (size_t i = 0; i < services.size(); i++) (services[i].Service->*what)();
}

void Architecture::OnWake() {
    Listen(On::Background, &Architecture::OnBackground);
    Listen(On::Foreground, &Architecture::OnForeground);
    Listen(On::GotFocus, &Architecture::OnFocus);
    Listen(On::LostFocus, &Architecture::OnLostFocus);
    Listen(On::Quit, &Architecture::OnQuit);
}

void Architecture::Update() {
    if (!isPaused) Tell(&IService::OnUpdate);
}

void Architecture::OnQuit() {
    isDestroyed = true;
    ApplicationQuitEvent.Raise();
    Tell(&IService::OnTerminate);
}

void Architecture::OnDestroy() {
    if (!std::exchange(isDestroyed, true)) Tell(&IService::OnTerminate);
}
