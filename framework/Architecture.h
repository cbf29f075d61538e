#pragma once
#include <string>
#include <typeindex>
#include <vector>

#include "engine/device/Task.h"
#include "engine/world/World.h"
#include "framework/Signal.h"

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
        Register({typeid(I), &service, &service});
    }

    // Whether the services rest. Nothing that becomes of the app changes that.
    bool Pause() const { return isPaused; }
    void Pause(bool on);

    Signal<bool> ApplicationFocusEvent;  // whether the player looks at the app
    Signal<bool> ApplicationPauseEvent;  // whether it is in the background
    Signal<> ApplicationQuitEvent;
    // From the moment it quits.
    bool IsDestroyed() const { return isDestroyed; }

    // Makes a service go wrong from its next start on; scripts and tests do. The name is "AdService" or "Ad".
    enum class Trouble { None, Fails, Hangs };
    static void Spoil(const std::string& name, Trouble trouble);
    // Whether that is so: what a service asks its server for while it runs then fails, too.
    static bool IsSpoiled(const std::string& name);

    // SERVICE(IAdService, AdService) makes a class known. Throws if the interface has one already.
    template <class I, class T>
    static bool Know(const char* name) {
        return Know({name, typeid(I), [] {
                         auto made = new T;  // never ends: what it waits for may come at any time
                         return Running{typeid(I), made, static_cast<I*>(made)};
                     }});
    }

protected:
    // What a game does before and after its services have had their turn.
    virtual Task<> OnPreInitialize() { co_return; }
    virtual Task<> OnPostInitialize() { co_return; }

private:
    struct Running {
        std::type_index Interface;
        IService* Service;
        void* As;  // the interface
    };
    struct Kind {
        std::string Name;
        std::type_index Interface;
        std::function<Running()> Make;
    };
    static std::vector<Kind>& Kinds();
    static bool Know(Kind kind);

    void* Find(std::type_index interface) const;
    // False: it has taken another one's place.
    bool Add(Running service);
    void Register(Running service);
    Task<> OnInitialize();
    // Nothing if it cannot be made.
    IService* Make(const Kind& kind);
    // Goes on without it if it does not answer until then.
    Task<> Init(std::string name, IService* service, double limit);

    void OnWake() override;
    void OnStart() override { Tell(&IService::OnStart); }
    void Update() override;
    void OnDestroy() override;
    void OnBackground() { ApplicationPauseEvent.Raise(true); }
    void OnForeground() { ApplicationPauseEvent.Raise(false); }
    void OnFocus() { ApplicationFocusEvent.Raise(true); }
    void OnLostFocus() { ApplicationFocusEvent.Raise(false); }
    void OnQuit();
    void Tell(void (IService::*what)());

    std::vector<Running> services;  // in the order in which they hear of the app
    bool initialized = false, isPaused = false, isDestroyed = false;
};

// The one of this game, made in services/Game.cpp.
Architecture& Game();

#define SERVICE(Interface, Class) \
    [[maybe_unused]] static const bool known##Class = Architecture::Know<Interface, Class>(#Class);
