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

// An asset type with a static Load() that fetches the asset and throws on failure.
template <class T>
concept Addressable = requires(std::string address) {
    { T::Load(address) } -> std::same_as<Task<T>>;
};

// Loads and caches assets by address. Requests for the same address share one load.
class AssetLoader {
public:
    // Called when a load fails or is cancelled.
    std::function<void(const LoadError&)> OnLoadFailed;

    // Returns the asset from the cache, or loads it. Returns nullopt if the load fails or is cancelled. The next call
    // then tries again.
    template <Addressable T>
    Task<std::optional<T>> LoadAsync(std::string address, std::stop_token cancel = {}) {
        Fetch fetch = [](std::string from) -> Task<std::any> { co_return co_await T::Load(from); };
        std::any asset = co_await Load({typeid(T), address}, fetch, cancel);
        if (!asset.has_value()) co_return std::nullopt;
        co_return std::any_cast<T>(asset);
    }
    // Removes the asset from the cache.
    template <Addressable T>
    void Unload(const std::string& address) {
        cachedRequests.erase({typeid(T), address});
    }

private:
    struct Key {
        std::type_index Kind;
        std::string Address;
        auto operator<=>(const Key&) const = default;
    };
    struct Request {
        LoadingStatus Status = LoadingStatus::Loading;
        std::any AssetIfLoaded;    // empty unless the request has succeeded
        std::string ErrorMessage;  // empty unless the request has failed or was cancelled
    };
    using Fetch = Task<std::any> (*)(std::string address);

    Task<std::any> Load(Key key, Fetch fetch, std::stop_token cancelToken);
    static void StoreAssetOrError(Request& request, const Task<std::any>& finishedFetch);
    static void CancelForAllCallers(Request& request);
    void HandleFailure(const std::shared_ptr<Request>& request, const std::string& address);
    static Task<std::any> WaitForRequest(std::shared_ptr<Request> request, std::stop_token cancelToken);
    void RemoveFromCache(const std::shared_ptr<Request>& request);

    std::map<Key, std::shared_ptr<Request>> cachedRequests;  // running and successful requests
};

// Returns the loader that all parts of the game use.
AssetLoader& AddressableLoader();
