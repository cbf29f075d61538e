#include "framework/AssetLoader.h"

Task<std::any> AssetLoader::Load(Key key, Fetch fetch, std::stop_token cancelToken) {
    if (requests.contains(key)) co_return co_await WaitForRequest(requests.at(key), cancelToken);
    auto request = requests[key] = std::make_shared<Request>();
    Task<std::any> fetching = fetch(key.Address);
    co_await WaitUntil{[&] { return fetching.IsDone() || cancelToken.stop_requested(); }};

    LoadError error{key.Address, "The load was cancelled"};
    request->Status = LoadingStatus::Cancel;
    try {
        if (fetching.IsDone()) {
            request->Result = fetching.Get();
            request->Status = LoadingStatus::Succeeded;
            co_return request->Result;
        }
    } catch (const std::exception& thrown) {
        request->Status = LoadingStatus::Failed;
        error.Message = thrown.what();
    }
    std::erase_if(requests, [&](auto& cached) { return cached.second == request; });
    if (OnLoadFailed) OnLoadFailed(error);
    co_return std::any();
}

Task<std::any> AssetLoader::WaitForRequest(std::shared_ptr<Request> request, std::stop_token cancelToken) {
    co_await WaitUntil{[&] { return request->Status != LoadingStatus::Loading || cancelToken.stop_requested(); }};
    co_return request->Result;
}

AssetLoader& AddressableLoader() {
    static AssetLoader loader;
    return loader;
}
