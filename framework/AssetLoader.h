#pragma once
#include <any>
#include <map>
#include <stop_token>
#include <string>
#include <typeindex>

#include "engine/base/Fields.h"
#include "engine/device/Task.h"

ENUM(LoadingStatus, None = -1, Succeeded, Failed, Cancel, Loading)

struct LoadError {
    std::string Address, Message;
};

// A kind of asset says how one is fetched, and throws if it cannot be.
template <class T>
concept Addressable = requires(std::string address) {
    { T::Load(address) } -> std::same_as<Task<T>>;
};

// Loads assets by their addresses, each once: all who ask for it share one load, and what has come is kept.
class AssetLoader {
public:
    // Hears of every load that has failed or was cancelled.
    std::function<void(const LoadError&)> OnLoadFailed;

    // The asset; at once if it is there already. Nothing if the load fails or is cancelled, and the next one tries
    // again. Who has only joined a load gives up alone.
    template <Addressable T>
    Task<std::optional<T>> LoadAsync(std::string address, std::stop_token cancel = {}) {
        Fetch fetch = [](std::string from) -> Task<std::any> { co_return co_await T::Load(from); };
        std::any asset = co_await Load({typeid(T), address}, fetch, cancel);
        if (!asset.has_value()) co_return std::nullopt;
        co_return std::any_cast<T>(asset);
    }
    // Forgets the asset, if it is there.
    template <Addressable T>
    void Unload(const std::string& address) {
        requests.erase({typeid(T), address});
    }

private:
    struct Key {
        std::type_index Kind;
        std::string Address;
        auto operator<=>(const Key&) const = default;
    };
    struct Request {
        LoadingStatus Status = LoadingStatus::Loading;
        std::any Result;
    };
    using Fetch = Task<std::any> (*)(std::string address);

    Task<std::any> Load(Key key, Fetch fetch, std::stop_token cancel);
    static Task<std::any> WaitForRequest(std::shared_ptr<Request> request, std::stop_token cancel);

    std::map<Key, std::shared_ptr<Request>> requests;
};

// The game's own loader, which lasts as long as the program.
AssetLoader& AddressableLoader();
