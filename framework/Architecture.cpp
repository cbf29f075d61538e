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
    std::vector<std::pair<std::string, IService*>> ordered;
    for (const ServiceType& type : ServiceType::GetAll())
        if (IService* service = CreateService(type)) ordered.emplace_back(type.Name, service);
    std::ranges::stable_sort(ordered, {}, [](auto& entry) { return entry.second->Priority(); });
    double deadline = Time::NowIncludingPauses() + StartTimeout;
    for (auto& [name, service] : ordered)
        co_await InitServiceWithDeadline(name, service,
                                         std::max(deadline, Time::NowIncludingPauses() + MinServiceTimeout));
}

IService* Architecture::CreateService(const ServiceType& type) {
    try {
        ServiceEntry entry = type.Create();
        AddService(entry);
        return entry.Service;
    } catch (const std::exception& e) {
        LogWarning("[Game] " + type.Name + " is not available: " + e.what());
        return nullptr;
    }
}

Task<> Architecture::InitServiceWithDeadline(std::string serviceName, IService* service, double deadline) {
    try {
        Log("[Game] Init Service: " + serviceName);
        Task<> initialization = InitService(serviceName, service);
        co_await WaitUntil{[&] { return initialization.IsDone() || Time::NowIncludingPauses() >= deadline; }};
        if (!initialization.IsDone()) throw std::runtime_error("it does not answer");
        initialization.Get();
    } catch (const std::exception& e) {
        LogWarning("[Game] " + serviceName + " is not available: " + e.what());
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
    auto found = std::ranges::find(services, interfaceType, &ServiceEntry::Interface);
    return found == services.end() ? nullptr : found->InterfacePointer;
}

bool Architecture::AddService(ServiceEntry service) {
    auto existing = std::ranges::find(services, service.Interface, &ServiceEntry::Interface);
    if (existing == services.end()) {
        services.push_back(service);
        return true;
    }
    *existing = service;
    return false;
}

void Architecture::Pause(bool shouldPause) {
    if (std::exchange(isPaused, shouldPause) != shouldPause)
        NotifyServices(shouldPause ? &IService::OnPause : &IService::OnResume);
}

void Architecture::NotifyServices(void (IService::*method)()) {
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

void Architecture::OnDestroy() {
    if (!std::exchange(isDestroyed, true)) NotifyServices(&IService::OnTerminate);
}
