#pragma once
#include "engine/world/World.h"
#include "framework/Service.h"
#include "framework/Signal.h"

// Starts all services one after the other, always in the same order, and stores them. If a service fails or does not
// start in time, the game starts without it.
class Architecture : public Component {
public:
    Task<> StartServices();
    // Whether every service has started, failed or timed out.
    bool Initialized() const { return isStartFinished; }

    // Returns the service with this interface, even if it is not ready yet. Returns nullptr if there is none, or if the
    // app has ended.
    template <class I>
    I* GetService() const {
        return static_cast<I*>(FindService(typeid(I)));
    }
    // Adds a service that must outlive this object, and starts to initialize it. If there is already a service with the
    // same interface, replaces that service. The new service must then be initialized already. Tests use this to
    // replace a service for a while.
    template <class I>
    void RegisterService(I& service) {
        const bool isNew = !FindEntry(typeid(I));
        AddOrReplaceService(ServiceEntry(service));
        if (isNew) service.OnInit(*this);
    }

    // Whether Update() skips the services. Services are still notified when the app pauses, resumes or quits.
    bool Pause() const { return isPaused; }
    void Pause(bool shouldPause);

    Signal<bool> ApplicationFocusEvent;  // whether the app has the focus
    Signal<bool> ApplicationPauseEvent;  // whether the app is in the background
    Signal<> ApplicationQuitEvent;
    bool IsDestroyed() const { return isDestroyed; }

protected:
    // Called before and after the services start.
    virtual Task<> OnPreInitialize() { co_return; }
    virtual Task<> OnPostInitialize() { co_return; }

private:
    Task<> OnInitialize();
    // Creates a service of this type. Returns nullptr if its constructor throws.
    IService* CreateService(const ServiceType& type);
    // Initializes a service. Stops waiting for it when Time::RealTimeNow() reaches `deadline`. The initialization then
    // continues, and the service becomes ready later or never.
    Task<> InitServiceWithDeadline(std::string serviceName, IService* service, double deadline);
    Task<> InitService(std::string serviceName, IService* service);

    void* FindService(std::type_index interfaceType) const;
    const ServiceEntry* FindEntry(std::type_index interfaceType) const;
    // Adds a service. Replaces the service with the same interface if there is one.
    void AddOrReplaceService(ServiceEntry service);

    void OnWake() override;
    void OnStart() override { NotifyServices(&IService::OnStart); }
    void Update() override;
    void OnDestroy() override;
    void OnBackground() { ApplicationPauseEvent.Raise(true); }
    void OnForeground() { ApplicationPauseEvent.Raise(false); }
    void OnFocus() { ApplicationFocusEvent.Raise(true); }
    void OnLostFocus() { ApplicationFocusEvent.Raise(false); }
    void OnQuit();
    // Calls a method of all services, including services that are not ready.
    void NotifyServices(void (IService::*method)());

    std::vector<ServiceEntry> services;  // in the order in which they are notified
    bool isStartFinished = false, isPaused = false, isDestroyed = false;
};

// Returns the service container of this game. Defined in services/Game.cpp.
Architecture& Game();
