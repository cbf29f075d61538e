#pragma once
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "engine/device/Task.h"

// A long-lived helper of the game: its clock, its server, its ads, its store.
class IService {
public:
    virtual ~IService() = default;
    // Gets ready. Whatever goes wrong here makes this service "not available" and nothing else.
    virtual Task<> OnInit() = 0;
};

// Holds the services and starts them one after the other, in an order that is always the same. One that fails, or does
// not answer within ten seconds, is left behind; the game starts without it.
class Architecture {
public:
    Task<> Start();
    // Every service has had its turn.
    bool Initialized() const { return initialized; }

    // The service that others know by this interface, also before it is ready; nothing if there is none.
    template <class I>
    I* GetService() const {
        auto found = services.find(typeid(I));
        return found == services.end() ? nullptr : static_cast<I*>(found->second.As);
    }

    // Makes a service go wrong from its next start on; scripts and tests do. The name is "AdService" or "Ad".
    enum class Trouble { None, Fails, Hangs };
    static void Spoil(const std::string& name, Trouble trouble);
    // Whether that is so: what a service asks its server for while it runs then fails, too.
    static bool IsSpoiled(const std::string& name);

    // SERVICE(IAdService, AdService) makes a class known.
    template <class I, class T>
    static bool Know(const char* name) {
        Kinds().push_back({name, typeid(I), [] {
                               auto made = new T;
                               return Running{made, static_cast<I*>(made)};
                           }});
        return true;
    }

private:
    struct Running {
        IService* Service = nullptr;  // never ends: what it waits for may come at any time
        void* As = nullptr;           // the interface
    };
    struct Kind {
        std::string Name;
        std::type_index Interface;
        std::function<Running()> Make;
    };
    static std::vector<Kind>& Kinds();
    static const Kind* Find(const std::string& name);
    // Goes on without it if it does not answer until then.
    Task<> Init(std::string name, IService* service, double limit);

    std::map<std::type_index, Running> services;
    bool initialized = false;
};

// The one of this game.
Architecture& Game();

#define SERVICE(Interface, Class) \
    [[maybe_unused]] static const bool known##Class = Architecture::Know<Interface, Class>(#Class);
