#include "framework/AssetLoader.h"

Task<std::any> AssetLoader::Load(Key key, Fetch fetch, std::stop_token cancelToken) {
    const bool isAlreadyRequested = cachedRequests.contains(key);
    if (isAlreadyRequested) co_return co_await WaitForRequest(cachedRequests.at(key), cancelToken);

    auto request = std::make_shared<Request>();
    cachedRequests[key] = request;
    Task<std::any> fetching = fetch(key.Address);
    co_await WaitUntil{[&] { return fetching.IsDone() || cancelToken.stop_requested(); }};
    if (fetching.IsDone()) StoreAssetOrError(*request, fetching);
    else CancelForAllCallers(*request);
    if (request->Status != LoadingStatus::Succeeded) HandleFailure(request, key.Address);
    co_return request->AssetIfLoaded;
}

void AssetLoader::StoreAssetOrError(Request& request, const Task<std::any>& finishedFetch) {
    try {
        request.AssetIfLoaded = finishedFetch.Get();
        request.Status = LoadingStatus::Succeeded;
    } catch (const std::exception& error) {
        request.Status = LoadingStatus::Failed;
        request.ErrorMessage = error.what();
    }
}

// Cancels the request when its first caller has cancelled it. All other callers then receive no asset either.
void AssetLoader::CancelForAllCallers(Request& request) {
    request.Status = LoadingStatus::Cancel;
    request.ErrorMessage = "The load was cancelled";
}

// Removes the request, so that the next caller tries again, and reports the error.
void AssetLoader::HandleFailure(const std::shared_ptr<Request>& request, const std::string& address) {
    RemoveFromCache(request);
    if (OnLoadFailed) OnLoadFailed({.Address = address, .Message = request->ErrorMessage});
}

// Does nothing if Unload() has already removed the request. A newer request for the same asset stays in the cache.
void AssetLoader::RemoveFromCache(const std::shared_ptr<Request>& request) {
    std::erase_if(cachedRequests, [&](const auto& entry) { return entry.second == request; });
}

Task<std::any> AssetLoader::WaitForRequest(std::shared_ptr<Request> request, std::stop_token cancelToken) {
    co_await WaitUntil{[&] { return request->Status != LoadingStatus::Loading || cancelToken.stop_requested(); }};
    co_return request->AssetIfLoaded;
}

AssetLoader& AddressableLoader() {
    static AssetLoader loader;
    return loader;
}
