#pragma once
#include <functional>
#include <string>
#include <typeindex>
#include <vector>

#include "engine/device/Task.h"

class Architecture;

// A long-lived helper of the game: its clock, its server, its ads, its store.
class IService {
public:
    virtual ~IService() = default;
    // Those with lower ones get ready first.
    virtual int Priority() const { return 0; }
    // Gets ready. Whatever goes wrong here makes this service "not available" and nothing else.
    virtual Task<> OnInit(Architecture& architecture) = 0;

    // What becomes of the app, whether the service is ready or not.
    virtual void OnStart() {}   // once, in the app's first step
    virtual void OnUpdate() {}  // each step, unless the services rest
    virtual void OnPause() {}
    virtual void OnResume() {}
    virtual void OnTerminate() {}
};

// A service, and the interface by which others know it.
struct ServiceEntry {
    template <class I>
    explicit ServiceEntry(I& service) : Interface(typeid(I)), Service(&service), As(&service) {}

    std::type_index Interface;
    IService* Service;
    void* As;  // the interface
};

// A class that SERVICE(IAdService, AdService) has made known.
struct ServiceType {
    std::string Name;
    std::type_index Interface;
    std::function<ServiceEntry()> Make;  // it never ends: what it waits for may come at any time

    // In an order that is always the same.
    static const std::vector<ServiceType>& GetAll();
    // Throws if the interface has one already.
    static bool Register(ServiceType kind);
    template <class I, class T>
    static bool Register(const char* name) {
        return Register({name, typeid(I), [] { return ServiceEntry(static_cast<I&>(*new T)); }});
    }
};

#define SERVICE(Interface, Class) \
    [[maybe_unused]] static const bool known##Class = ServiceType::Register<Interface, Class>(#Class);
