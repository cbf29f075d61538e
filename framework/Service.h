#pragma once
#include <functional>
#include <string>
#include <typeindex>
#include <vector>

#include "engine/device/Task.h"

class Architecture;

// A service that exists as long as the app, such as the clock, the server connection, the ads or the store.
class IService {
public:
    virtual ~IService() = default;
    // Services with lower priorities start first.
    virtual int Priority() const { return 0; }
    // Initializes the service. If this throws, only this service is unavailable.
    virtual Task<> OnInit(Architecture& architecture) = 0;

    // Callbacks for app events. They are called even if the service is not ready.
    virtual void OnStart() {}   // once, in the first step
    virtual void OnUpdate() {}  // in each step, except while the services are paused
    virtual void OnPause() {}
    virtual void OnResume() {}
    virtual void OnTerminate() {}
};

// A service and the interface under which it is registered.
struct ServiceEntry {
    template <class I>
    explicit ServiceEntry(I& service) : Interface(typeid(I)), Service(&service), InterfacePointer(&service) {}

    std::type_index Interface;
    IService* Service;
    void* InterfacePointer;  // pointer to the interface
};

// A service class registered with SERVICE(IAdService, AdService).
struct ServiceType {
    std::string Name;
    std::type_index Interface;
    // Creates the service, which is never deleted because responses can arrive at any time.
    std::function<ServiceEntry()> Create;

    // Returns all service types in a fixed order.
    static const std::vector<ServiceType>& GetAll();
    // Registers a service type. Throws if the interface already has a service.
    static bool Register(ServiceType serviceType);
    template <class I, class T>
    static bool Register(const char* name) {
        return Register({name, typeid(I), [] { return ServiceEntry(static_cast<I&>(*new T)); }});
    }
};

#define SERVICE(Interface, Class) \
    [[maybe_unused]] static const bool known##Class = ServiceType::Register<Interface, Class>(#Class);
