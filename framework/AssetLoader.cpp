#include "framework/AssetLoader.h"

Task<std::any> AssetLoader::Load(Key key, Fetch fetch, std::stop_token cancelToken) {
    if (cachedRequests.contains(key)) co_return co_await WaitForRequest(cachedRequests.at(key), cancelToken);
    auto request = std::make_shared<Request>();
    cachedRequests[key] = request;
    Task<std::any> fetching = fetch(key.Address);
    co_await WaitUntil{[&] { return fetching.IsDone() || cancelToken.stop_requested(); }};

    StoreOutcome(*request, fetching);
    const bool hasSucceeded = request->Status == LoadingStatus::Succeeded;
    if (!hasSucceeded) {
        RemoveFromCache(request);
        if (OnLoadFailed) OnLoadFailed({.Address = key.Address, .Message = request->ErrorMessage});
    }
    co_return request->Result;
}

void AssetLoader::StoreOutcome(Request& request, const Task<std::any>& fetching) {
    const bool wasCancelled = !fetching.IsDone();
    if (wasCancelled) {
        request.Status = LoadingStatus::Cancel;
        request.ErrorMessage = "The load was cancelled";
        return;
    }
    try {
        request.Result = fetching.Get();
        request.Status = LoadingStatus::Succeeded;
    } catch (const std::exception& error) {
        request.Status = LoadingStatus::Failed;
        request.ErrorMessage = error.what();
    }
}

// Does nothing if Unload() has already removed the request. A newer request for the same asset stays in the cache.
void AssetLoader::RemoveFromCache(const std::shared_ptr<Request>& request) {
    std::erase_if(cachedRequests, [&](const auto& entry) { return entry.second == request; });
}

Task<std::any> AssetLoader::WaitForRequest(std::shared_ptr<Request> request, std::stop_token cancelToken) {
    co_await WaitUntil{[&] { return request->Status != LoadingStatus::Loading || cancelToken.stop_requested(); }};
    co_return request->Result;
}

AssetLoader& AddressableLoader() {
    static AssetLoader loader;
    return loader;
}
