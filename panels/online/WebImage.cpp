#include "panels/online/WebImage.h"

#include "engine/base/Time.h"
#include "engine/pictures/FrameStyle.h"
#include "engine/pictures/Photo.h"
#include "server/AuthProvider.h"
#include "services/web/ServerAddress.h"

COMPONENT(WebImage)

struct WebImage::Portrait {
    Bitmap Pixels;
    AtlasRegion Kept;
};

namespace {
using Download = Task<std::shared_ptr<WebImage::Portrait>>;

constexpr size_t LargestFile = 512 << 10, MostRemembered = 128;
constexpr int LongestSide = 1024, ShownSide = 96;
constexpr double TimeLimit = 10, FadeSeconds = .1;

std::shared_ptr<WebImage::Portrait> RoundPortrait(const std::string& file) {
    auto photo = Photo::Decode(file, LongestSide);
    if (!photo) return nullptr;
    Bitmap round = photo->Scaled(ShownSide, ShownSide), mask(ShownSide, ShownSide);
    PaintLayer(mask, {{0, 0, ShownSide, ShownSide}, ShownSide / 2.f, Color{}}, 1, {});
    for (size_t i = 0; i < round.Pixels.size(); i++) round.Pixels[i] *= mask.Pixels[i].a;
    return std::make_shared<WebImage::Portrait>(WebImage::Portrait{std::move(round)});
}

Download Get(std::string address) {
    HttpResponse answer = co_await SendServerRequest({.Url = address, .TimeOut = TimeLimit, .MaxSize = LargestFile});
    if (answer.IsFailed()) co_return nullptr;
    co_return co_await RunOnWorkerThread([file = std::move(answer.Body)] { return RoundPortrait(file); });
}

bool HasFailed(const Download& download) { return download.IsDone() && (download.HasFailed() || !download.Get()); }

// A row that scrolls in and out asks once, unless nothing came.
Download FetchOnce(const std::string& address) {
    static std::map<std::string, Download> known;
    std::erase_if(known, [](auto& each) { return HasFailed(each.second); });
    if (auto found = known.find(address); found != known.end()) return found->second;
    if (known.size() >= MostRemembered) known.clear();
    return known.emplace(address, Get(address)).first->second;
}
}  // namespace

void WebImage::Load(const std::string& url) { LoadFromAnyHost(IsPortraitUrl(url) ? url : ""); }

void WebImage::LoadFromAnyHost(const std::string& url) {
    loading.Kill();
    portrait = nullptr;
    hasFailed = false;
    if (!url.empty()) Run(loading, LoadPortrait(url), {}, Segment::Real);
}

Routine WebImage::LoadPortrait(std::string url) {
    Download download = FetchOnce(url);
    co_await download;
    portrait = download.Get();
    hasFailed = !portrait;
    loadedAt = Time::RealNow();
}

void WebImage::Draw(const Rect& area, bool) {
    float seen = portrait ? float(std::min(1., (Time::RealNow() - loadedAt) / FadeSeconds)) : 0;
    if (seen < 1) (hasFailed ? Error : Default).Draw(area);
    if (!portrait) return;
    if (!Renderer::IsInAtlas(portrait->Kept)) portrait->Kept = Renderer::AddToAtlas(portrait->Pixels);
    Renderer::DrawImage(portrait->Kept, area, Color{1, 1, 1, seen});
}
