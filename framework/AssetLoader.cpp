#include "framework/AssetLoader.h"

Task<std::any> AssetLoader::Load(Key key, Fetch fetch, std::stop_token cancelToken) {
    if (requests.contains(key)) co_return co_await WaitForRequest(requests.at(key), cancelToken);
    auto request = std::make_shared<Request>();
    requests[key] = request;
    Task<std::any> fetching = fetch(key.Address);
    co_await WaitUntil{[&] { return fetching.IsDone() || cancelToken.stop_requested(); }};

    const std::string errorMessage = FinishRequest(*request, fetching);
    if (request->Status == LoadingStatus::Succeeded) co_return request->Result;
    std::erase_if(requests, [&](auto& cached) { return cached.second == request; });
    if (OnLoadFailed) OnLoadFailed({.Address = key.Address, .Message = errorMessage});
    co_return std::any();
}

// Stores the status and the result of a request. Returns an error message, or an empty text on success.
std::string AssetLoader::FinishRequest(Request& request, const Task<std::any>& fetching) {
    if (!fetching.IsDone()) {
        request.Status = LoadingStatus::Cancel;
        return "The load was cancelled";
    }
    try {
        request.Result = fetching.Get();
        request.Status = LoadingStatus::Succeeded;
        return "";
    } catch (const std::exception& error) {
        request.Status = LoadingStatus::Failed;
        return error.what();
    }
}

Task<std::any> AssetLoader::WaitForRequest(std::shared_ptr<Request> request, std::stop_token cancelToken) {
    co_await WaitUntil{[&] { return request->Status != LoadingStatus::Loading || cancelToken.stop_requested(); }};
    co_return request->Result;
}

AssetLoader& AddressableLoader() {
    static AssetLoader loader;
    return loader;
}
