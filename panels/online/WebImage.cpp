// Downloads each portrait once, cuts it into a circle, and fades it in.
#include "panels/online/WebImage.h"

#include "engine/base/Time.h"
#include "engine/pictures/FrameStyle.h"
#include "engine/pictures/Photo.h"
#include "server/AuthProvider.h"
#include "services/web/ServerAddress.h"

COMPONENT(WebImage);

struct WebImage::Portrait {
    Bitmap Pixels;
    AtlasRegion Region;  // its place in a texture; the atlas can drop it, see Draw()
};

namespace {
using Download = Task<std::shared_ptr<WebImage::Portrait>>;

constexpr size_t MaxFileSize = 512 << 10;  // bytes
constexpr size_t MaxCachedPortraits = 128;
constexpr int MaxPhotoSide = 1024, PortraitSide = 96;      // pixels
constexpr double DownloadTimeout = 10, FadeDuration = .1;  // seconds

std::shared_ptr<WebImage::Portrait> DecodeRoundPortrait(const std::string& file) {
    auto photo = Photo::DecodeImage(file, MaxPhotoSide);
    if (!photo) return nullptr;
    Bitmap portrait = photo->MakeScaledCopy(PortraitSide, PortraitSide);
    // A white square whose corner radius is half of its side is a circle. Its opacity is applied to the portrait.
    Bitmap circle(PortraitSide, PortraitSide);
    PaintFrameLayer(circle, {.Area = {0, 0, PortraitSide, PortraitSide}, .CornerRadius = PortraitSide / 2.f});
    for (size_t i = 0; i < portrait.Pixels.size(); i++) portrait.Pixels[i] *= circle.Pixels[i].a;
    return std::make_shared<WebImage::Portrait>(WebImage::Portrait{std::move(portrait)});
}

Download StartDownload(std::string url) {
    HttpResponse response =
        co_await SendServerRequest({.Url = url, .TimeOut = DownloadTimeout, .MaxSize = MaxFileSize});
    if (response.IsFailed()) co_return nullptr;
    co_return co_await RunOnWorkerThread([file = std::move(response.Body)] { return DecodeRoundPortrait(file); });
}

// Whether the download has ended without a portrait, because of an exception or an invalid picture.
bool HasEndedWithoutPortrait(const Download& download) {
    return download.IsDone() && (download.HasFailed() || !download.Get());
}

// Returns the cached download of a portrait, or starts a download. Failed downloads are removed from the cache, so that
// the next call tries again.
Download GetCachedDownload(const std::string& url) {
    static std::map<std::string, Download> cache;
    std::erase_if(cache, [](auto& entry) { return HasEndedWithoutPortrait(entry.second); });
    if (auto found = cache.find(url); found != cache.end()) return found->second;
    // Simply starts with an empty cache, because a full one is rare. Visible portraits keep their own reference.
    if (cache.size() >= MaxCachedPortraits) cache.clear();
    return cache.emplace(url, StartDownload(url)).first->second;
}
}  // namespace

void WebImage::Load(const std::string& url) { LoadWithoutHostCheck(IsProfilePictureUrl(url) ? url : ""); }

void WebImage::LoadWithoutHostCheck(const std::string& url) {
    loading.Kill();
    portrait = nullptr;
    hasFailed = false;
    if (!url.empty()) Run(loading, LoadPortrait(url), Segment::Real);
}

Routine WebImage::LoadPortrait(std::string url) {
    Download download = GetCachedDownload(url);
    co_await download;
    hasFailed = HasEndedWithoutPortrait(download);
    if (!hasFailed) portrait = download.Get();
    loadedAt = Time::RealTimeNow();
}

// Draws the default picture or the error picture until the portrait has faded in.
void WebImage::Draw(const Rect& area, bool /*isGrey*/) {
    const double timeSinceDownload = Time::RealTimeNow() - loadedAt;
    const float opacity = portrait ? float(std::min(1., timeSinceDownload / FadeDuration)) : 0;
    Picture& placeholder = hasFailed ? Error : Default;
    if (opacity < 1) placeholder.Draw(area);
    if (!portrait) return;
    if (!Renderer::IsStillInAtlas(portrait->Region)) portrait->Region = Renderer::AddToAtlas(portrait->Pixels);
    Renderer::DrawImage(portrait->Region, area, Color{1, 1, 1, opacity});
}
