#pragma once
#include "engine/world/World.h"
#include "framework/Service.h"
#include "framework/Signal.h"

// Holds the services and starts them one after the other, in an order that is always the same. One that fails, or keeps
// the player waiting for too long, is left behind; the game starts without it.
class Architecture : public Component {
public:
    Task<> Start();
    // Every service has had its turn.
    bool Initialized() const { return initialized; }

    // The service that others know by this interface, also before it is ready; nothing if there is none, or if the app
    // has ended.
    template <class I>
    I* GetService() const {
        return static_cast<I*>(Find(typeid(I)));
    }
    // Adds one by hand, which gets ready at once; nobody waits for it. If that interface has a service already, the new
    // one takes its place as it is. It must outlive this.
    template <class I>
    void RegisterService(I& service) {
        if (Add(ServiceEntry(service))) service.OnInit(*this);
    }

    // Whether the services rest. Nothing that becomes of the app changes that.
    bool Pause() const { return isPaused; }
    void Pause(bool enabled);

    Signal<bool> ApplicationFocusEvent;  // whether the player looks at the app
    Signal<bool> ApplicationPauseEvent;  // whether it is in the background
    Signal<> ApplicationQuitEvent;
    // From the moment it quits.
    bool IsDestroyed() const { return isDestroyed; }

protected:
    // What a game does before and after its services have had their turn.
    virtual Task<> OnPreInitialize() { co_return; }
    virtual Task<> OnPostInitialize() { co_return; }

private:
    Task<> OnInitialize();
    // Nothing if it cannot be made.
    IService* CreateService(const ServiceType& kind);
    // Goes on without it if it does not answer until then.
    Task<> Init(std::string name, IService* service, double limit);
    Task<> InitService(std::string name, IService* service);

    void* Find(std::type_index interface) const;
    // False: it has taken another one's place.
    bool Add(ServiceEntry service);

    void OnWake() override;
    void OnStart() override { NotifyServices(&IService::OnStart); }
    void Update() override;
    void OnDestroy() override;
    void OnBackground() { ApplicationPauseEvent.Raise(true); }
    void OnForeground() { ApplicationPauseEvent.Raise(false); }
    void OnFocus() { ApplicationFocusEvent.Raise(true); }
    void OnLostFocus() { ApplicationFocusEvent.Raise(false); }
    void OnQuit();
    void NotifyServices(void (IService::*method)());

    std::vector<ServiceEntry> services;  // in the order in which they hear of the app
    bool initialized = false, isPaused = false, isDestroyed = false;
};

// The one of this game, made in services/Game.cpp.
Architecture& Game();
