// Starts the game's services one after the other. A service that fails or does not respond cannot keep the game from
// starting. It stays in the list of services, because it may become ready later.
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "framework/Architecture.h"
#include "framework/SimulatedServiceFailure.h"

namespace {
struct NewService {
    std::string Name;
    IService* Service;
};

// Limits how long the start of the game waits for its services.
class StartTimeout {
public:
    // Returns the time at which the game stops waiting for a service that starts now.
    double GetDeadlineForNextService() const { return std::max(commonDeadline, Time::RealTimeNow() + minTimeout); }

private:
    static constexpr double commonTimeout = 10;  // seconds for all services together
    static constexpr double minTimeout = 1;      // seconds for each service that starts after the common timeout
    const double commonDeadline = Time::RealTimeNow() + commonTimeout;
};

void LogFailure(const std::string& serviceName, const std::string& reason) {
    LogWarning("[Game] " + serviceName + " is not available: " + reason);
}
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
    // Create all services first, so that each of them can find the others while it initializes.
    std::vector<NewService> newServices;
    for (const ServiceType& type : ServiceType::GetAll())
        if (IService* service = CreateService(type)) newServices.push_back({type.Name, service});
    std::ranges::stable_sort(newServices, {}, [](const NewService& entry) { return entry.Service->Priority(); });

    const StartTimeout timeout;
    for (const NewService& entry : newServices)
        co_await InitServiceWithDeadline(entry.Name, entry.Service, timeout.GetDeadlineForNextService());
}

IService* Architecture::CreateService(const ServiceType& type) {
    try {
        const ServiceEntry newService = type.Create();
        AddOrReplaceService(newService);
        return newService.Service;
    } catch (const std::exception& error) {
        LogFailure(type.Name, error.what());
        return nullptr;
    }
}

Task<> Architecture::InitServiceWithDeadline(std::string serviceName, IService* service, double deadline) {
    Log("[Game] Init Service: " + serviceName);
    Task<> initialization = InitService(serviceName, service);
    co_await WaitUntil{[&] { return initialization.IsDone() || Time::RealTimeNow() >= deadline; }};
    if (!initialization.IsDone()) {
        LogFailure(serviceName, "it does not answer");
        co_return;  // the initialization continues in the background, because a Task runs on without its object
    }
    try {
        initialization.Get();  // throws if the initialization has failed
    } catch (const std::exception& error) {
        LogFailure(serviceName, error.what());
    }
}

Task<> Architecture::InitService(std::string serviceName, IService* service) {
    co_await SimulatedServiceFailure::ThrowOrHangIfSimulated(serviceName);
    co_await service->OnInit(*this);
}
