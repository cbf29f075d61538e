// Starts the game's services one after the other, and informs them when the app pauses, continues or ends. A service
// that fails or does not respond cannot keep the game from starting.
#include "framework/Architecture.h"

#include <algorithm>

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "framework/SimulatedServiceFailure.h"

namespace {
// Timeout in seconds for all services together. Afterwards, each remaining service still has `MinServiceTimeout`
// seconds.
constexpr double StartTimeout = 10;
constexpr double MinServiceTimeout = 1;
}  // namespace

Task<> Architecture::StartServices() {
    try {
        co_await OnPreInitialize();
        co_await OnInitialize();
        co_await OnPostInitialize();
    } catch (const std::exception& error) {
        LogException("[Game] Start failed", error);
    }
    isStartFinished = true;  // even after an error, because the game can run without some of the services
}

Task<> Architecture::OnInitialize() {
    struct NamedService {
        std::string Name;
        IService* Service;
    };
    std::vector<NamedService> newServices;
    for (const ServiceType& type : ServiceType::GetAll())
        if (IService* service = CreateService(type)) newServices.push_back({type.Name, service});
    std::ranges::stable_sort(newServices, {}, [](const NamedService& entry) { return entry.Service->Priority(); });

    const double commonDeadline = Time::RealTimeNow() + StartTimeout;
    for (const NamedService& entry : newServices) {
        const double earliestDeadline = Time::RealTimeNow() + MinServiceTimeout;
        co_await InitServiceWithDeadline(entry.Name, entry.Service, std::max(commonDeadline, earliestDeadline));
    }
}

IService* Architecture::CreateService(const ServiceType& type) {
    try {
        const ServiceEntry newService = type.Create();
        AddOrReplaceService(newService);
        return newService.Service;
    } catch (const std::exception& error) {
        LogWarning("[Game] " + type.Name + " is not available: " + error.what());
        return nullptr;
    }
}

Task<> Architecture::InitServiceWithDeadline(std::string serviceName, IService* service, double deadline) {
    Log("[Game] Init Service: " + serviceName);
    Task<> initialization = InitService(serviceName, service);
    co_await WaitUntil{[&] { return initialization.IsDone() || Time::RealTimeNow() >= deadline; }};
    const bool hasTimedOut = !initialization.IsDone();
    if (hasTimedOut) {
        LogWarning("[Game] " + serviceName + " is not available: it does not answer");
        co_return;
    }
    try {
        initialization.Get();  // throws if the initialization has failed
    } catch (const std::exception& error) {
        LogWarning("[Game] " + serviceName + " is not available: " + error.what());
    }
}

Task<> Architecture::InitService(std::string serviceName, IService* service) {
    co_await SimulatedServiceFailure::ThrowOrHangIfSimulated(serviceName);
    co_await service->OnInit(*this);
}

void* Architecture::FindService(std::type_index interfaceType) const {
    if (isDestroyed) {
        LogError("[Architecture] Game is already destroyed. Please check IsDestroyed before accessing instance.");
        return nullptr;
    }
    const ServiceEntry* entry = FindEntry(interfaceType);
    return entry ? entry->InterfacePointer : nullptr;
}

const ServiceEntry* Architecture::FindEntry(std::type_index interfaceType) const {
    const auto found = std::ranges::find(services, interfaceType, &ServiceEntry::Interface);
    return found == services.end() ? nullptr : &*found;
}

void Architecture::AddOrReplaceService(ServiceEntry service) {
    const auto existing = std::ranges::find(services, service.Interface, &ServiceEntry::Interface);
    if (existing == services.end()) services.push_back(service);
    else *existing = service;
}

void Architecture::Pause(bool shouldPause) {
    if (shouldPause == isPaused) return;
    isPaused = shouldPause;
    NotifyServices(isPaused ? &IService::OnPause : &IService::OnResume);
}

void Architecture::NotifyServices(void (IService::*method)()) {
    // Uses an index, because a service can register another service in the called method.
    for (size_t i = 0; i < services.size(); i++) (services[i].Service->*method)();
}

void Architecture::OnWake() {
    Listen(On::Background, &Architecture::OnBackground);
    Listen(On::Foreground, &Architecture::OnForeground);
    Listen(On::GotFocus, &Architecture::OnFocus);
    Listen(On::LostFocus, &Architecture::OnLostFocus);
    Listen(On::Quit, &Architecture::OnQuit);
}

void Architecture::Update() {
    if (!isPaused) NotifyServices(&IService::OnUpdate);
}

void Architecture::OnQuit() {
    isDestroyed = true;
    ApplicationQuitEvent.Raise();
    NotifyServices(&IService::OnTerminate);
}

// Terminates the services if the object is destroyed although the app does not quit, for example in tests.
void Architecture::OnDestroy() {
    const bool hasAlreadyQuit = isDestroyed;
    isDestroyed = true;
    if (!hasAlreadyQuit) NotifyServices(&IService::OnTerminate);
}
