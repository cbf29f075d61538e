#include "engine/pictures/Renderer.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <malloc.h>

#include <algorithm>
#include <vector>

#include "engine/base/Log.h"
#include "engine/pictures/Bitmap.h"
#include "engine/pictures/RectPacker.h"

namespace {
constexpr int ReferenceWidth = 1080, ReferenceHeight = 1920;
constexpr int border = 1;  // pixels around each region, so that filtering does not mix neighbours
constexpr int pageSize = Renderer::MaxTextureSide + 2 * border;  // width and height of a texture in pixels
constexpr int manyPixels = 200000;                               // rendered pixels before freed memory is returned to the system
constexpr size_t manyCorners = 30000;                            // vertices per draw call

struct State {
    Transform Place;
    Color Tint;
};

SDL_Window* window = nullptr;
SDL_Renderer* renderer = nullptr;
SDL_Texture* unseen = nullptr;  // render target if there is no window
bool watched = false;
int width = ReferenceWidth, height = ReferenceHeight;

// A texture with several regions.
struct Page {
    SDL_Texture* Texture = nullptr;
    int Age = 0;    // changes when the page is cleared, which invalidates old regions
    int Drawn = 0;  // number of vertices drawn from this page in the last frame
};
std::vector<Page> pages;
RectPacker places(pageSize);  // assigns space on the pages
int lastAge = 0;
int mostPages = 5;          // limit before pages are cleared; 16 MB each
bool hasForgotten = false;  // whether pages were cleared at the start of this frame
int pixelsKept = 0;         // pixels added since freed memory was last returned to the system
AtlasRegion white;

std::vector<State> states{{}};
std::vector<Rect> clips;
std::vector<SDL_Vertex> corners;
std::vector<int> triangles;
int page = -1;  // of the collected triangles
int cornersDrawn = 0;

// Returns a blend mode for premultiplied colors. Vertices with alpha 0 are added to the background.
SDL_BlendMode BlendMode() {
    return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                      SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

bool Open(const char* title, int w, int h, bool seen) {
    Renderer::Close();
    if (!seen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        LogError(std::string("No screen: ") + SDL_GetError());
        return false;
    }
    Uint32 flags = seen ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : SDL_WINDOW_HIDDEN;
    window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, w, h, flags);
    if (window)
        renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | (seen ? SDL_RENDERER_PRESENTVSYNC : 0));
    if (!renderer) {
        LogError(std::string("Nothing can be drawn: ") + SDL_GetError());
        return false;
    }
    watched = seen;
    return true;
}

void Forget(int one) {
    SDL_DestroyTexture(pages[one].Texture);
    pages[one] = {};
    places.ClearPage(one);
}

// Clears all pages that the last frame did not use, then the least used ones until the limit is met. Pictures that are
// still needed are rendered again.
void ForgetLeastSeen() {
    std::vector<int> used = places.GetUsedPages();
    std::ranges::stable_sort(used, {}, [](int one) { return pages[one].Drawn; });
    int left = int(used.size());
    for (int one : used) {
        if (pages[one].Drawn > 0 && left < mostPages) break;
        Forget(one);
        left--;
    }
}

void Flush() {
    if (!triangles.empty())
        SDL_RenderGeometry(renderer, pages[page].Texture, corners.data(), int(corners.size()), triangles.data(),
                           int(triangles.size()));
    corners.clear();
    triangles.clear();
}

// Waits for the graphics driver. Without a window, frames would otherwise accumulate in its queue.
void WaitUntilDrawn() {
    SDL_Rect corner{0, 0, 1, 1};
    Uint32 pixel = 0;
    SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof pixel);
}

void ApplyClip() {
    Flush();
    if (clips.empty()) {
        SDL_RenderSetClipRect(renderer, nullptr);
        return;
    }
    const Rect& c = clips.back();
    SDL_Rect area{int(c.X), int(c.Y), int(c.W), int(c.H)};
    constexpr SDL_Rect offScreen{-9, -9, 1, 1};
    if (c.IsEmpty()) area = offScreen;  // SDL ignores an empty clip rectangle
    SDL_RenderSetClipRect(renderer, &area);
}

// Returns the bounding box of a transformed rectangle, in physical pixels.
Rect Bounds(const Rect& r) {
    const Transform& s = states.back().Place;
    Point c = s.Apply(r.Center());
    Vec x = s.XAxis * r.W, y = s.YAxis * r.H;
    return Rect::FromCenter(c, {std::fabs(x.X) + std::fabs(y.X), std::fabs(x.Y) + std::fabs(y.Y)});
}

// Rounds the borders of a rectangle to whole pixels.
Rect Rounded(const Rect& r) {
    float x = std::round(r.X), y = std::round(r.Y);
    return {x, y, std::round(r.MaxX()) - x, std::round(r.MaxY()) - y};
}

Rect VisiblePixels() { return clips.empty() ? Rect{0, 0, float(width), float(height)} : clips.back(); }

// Creates the texture of a page. Returns false on failure.
bool MakeTexture(Page& one) {
    one.Texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, pageSize, pageSize);
    if (!one.Texture) {
        LogError(std::string("No room for pictures: ") + SDL_GetError());
        return false;
    }
    SDL_SetTextureBlendMode(one.Texture, BlendMode());
    one.Age = ++lastAge;
    return true;
}
}  // namespace

SDL_Window* Renderer::OpenWindow(const char* title, int w, int h) { return Open(title, w, h, true) ? window : nullptr; }

bool Renderer::HasVisibleWindow() {
    return watched && !(SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
}

void Renderer::Close() {
    if (renderer) {
        for (int one : places.GetUsedPages()) Forget(one);
        if (unseen) SDL_DestroyTexture(std::exchange(unseen, nullptr));
        SDL_DestroyRenderer(std::exchange(renderer, nullptr));
    }
    if (window) {
        SDL_DestroyWindow(std::exchange(window, nullptr));
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    watched = false;
}

void Renderer::SetOffscreenSize(int w, int h) {
    if (!watched) {
        width = w;
        height = h;
    }
}

Vec Renderer::GetPixelSize() { return {float(width), float(height)}; }

Vec Renderer::GetScreenSize() { return GetPixelSize() / GetScreenTransform().GetScale(); }

Transform Renderer::GetScreenTransform() {
    float zoom = std::min(float(width) / ReferenceWidth, float(height) / ReferenceHeight);
    return Transform::Create({}, {zoom, zoom});
}

void Renderer::BeginFrame(Color background) {
    constexpr int unseenSide = 64;  // the hidden window can be small, because frames are drawn to a texture
    if (!renderer && !Open("", unseenSide, unseenSide, false)) return;
    hasForgotten = int(places.GetUsedPages().size()) > mostPages;
    if (hasForgotten) ForgetLeastSeen();
    for (Page& one : pages) one.Drawn = 0;
    if (watched) {
        SDL_GetRendererOutputSize(renderer, &width, &height);
    } else {
        int w = 0, h = 0;
        if (unseen) SDL_QueryTexture(unseen, nullptr, nullptr, &w, &h);
        if (w != width || h != height) {
            if (unseen) SDL_DestroyTexture(unseen);
            unseen = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width, height);
        }
        SDL_SetRenderTarget(renderer, unseen);
    }
    states = {{GetScreenTransform(), {}}};
    cornersDrawn = 0;
    clips.clear();
    ApplyClip();
    auto byte = [](float f) { return Uint8(std::clamp(f, 0.f, 1.f) * 255); };
    SDL_SetRenderDrawColor(renderer, byte(background.R), byte(background.G), byte(background.B), 255);
    SDL_RenderClear(renderer);
}

bool Renderer::SaveFrame(const std::string& path) {
    if (!renderer) return false;
    Flush();
    SDL_Surface* frame = SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24);
    bool saved = SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_RGB24, frame->pixels, frame->pitch) == 0 &&
                 IMG_SavePNG(frame, path.c_str()) == 0;
    if (!saved) LogError("No picture written to " + path + ": " + SDL_GetError());
    SDL_FreeSurface(frame);
    return saved;
}

void Renderer::EndFrame() {
    if (!renderer) return;
    Flush();
    if (watched) SDL_RenderPresent(renderer);
    else WaitUntilDrawn();
    if (hasForgotten) mostPages = std::max(mostPages, int(places.GetUsedPages().size()));  // all these pages are needed in a single frame

    // Rendering pictures frees much memory. Return it to the system from time to time.
    if (pixelsKept < manyPixels) return;
    pixelsKept = 0;
    malloc_trim(0);
}

int Renderer::GetVertexCount() { return cornersDrawn; }

Renderer::TransformScope::TransformScope(const Transform& transform, Color tint) {
    const State& outer = states.back();
    states.push_back({outer.Place * transform, outer.Tint * tint});
}
Renderer::TransformScope::~TransformScope() { states.pop_back(); }

Renderer::ClipScope::ClipScope(const Rect& area) {
    Rect bounds = Rounded(Bounds(area));
    clips.push_back(clips.empty() ? bounds : bounds.Intersection(clips.back()));
    ApplyClip();
}
Renderer::ClipScope::~ClipScope() {
    clips.pop_back();
    ApplyClip();
}

const Transform& Renderer::GetTransform() { return states.back().Place; }

Rect Renderer::GetVisibleArea() {
    Rect all = VisiblePixels();
    const Transform& here = GetTransform();
    Point a = here.ApplyInverse(all.MinCorner()), b = here.ApplyInverse(Point{all.MaxX(), all.Y});
    Point c = here.ApplyInverse(Point{all.X, all.MaxY()}), d = here.ApplyInverse(Point{all.MaxX(), all.MaxY()});
    float x = std::min({a.X, b.X, c.X, d.X}), y = std::min({a.Y, b.Y, c.Y, d.Y});
    return {x, y, std::max({a.X, b.X, c.X, d.X}) - x, std::max({a.Y, b.Y, c.Y, d.Y}) - y};
}

bool Renderer::IsAreaVisible(const Rect& area) { return !Bounds(area).Intersection(VisiblePixels()).IsEmpty(); }

AtlasRegion Renderer::AddToAtlas(const Bitmap& bitmap) {
    if (!renderer || std::max(bitmap.W, bitmap.H) > MaxTextureSide) return {};
    Bitmap framed = bitmap.Padded(border);
    RectPacker::Place place = places.Allocate(framed.W, framed.H);
    if (place.Page == int(pages.size())) pages.emplace_back();
    Page& one = pages[place.Page];
    if (!one.Texture && !MakeTexture(one)) return {};
    SDL_Rect area{place.X, place.Y, framed.W, framed.H};
    SDL_UpdateTexture(one.Texture, &area, framed.ToBytes(true).data(), framed.W * 4);
    pixelsKept += framed.W * framed.H;
    return {place.Page, one.Age, Rect{float(place.X), float(place.Y), float(framed.W), float(framed.H)}.Inset(border)};
}

bool Renderer::IsInAtlas(const AtlasRegion& region) {
    return region.Page >= 0 && region.Page < int(pages.size()) && region.Age == pages[region.Page].Age;
}

const AtlasRegion& Renderer::GetWhiteRegion() {
    if (!IsInAtlas(white)) {
        Bitmap spot(4, 4);
        for (auto& p : spot.Pixels) p = 1;
        white = AddToAtlas(spot);
        white.Area = white.Area.Inset(1.5f);
    }
    return white;
}

void Renderer::DrawPolygon(const AtlasRegion& region, std::span<const Vertex> polygon, bool glow) {
    if (!IsInAtlas(region)) return;
    if (region.Page != page || corners.size() > manyCorners) Flush();
    page = region.Page;
    cornersDrawn += int(polygon.size());
    pages[page].Drawn += int(polygon.size());
    const State& state = states.back();
    int first = int(corners.size());
    for (auto& c : polygon) {
        Point at = state.Place.Apply(c.Position);
        Color tint = c.Tint * state.Tint;
        float alpha = std::clamp(tint.A, 0.f, 1.f) * 255;
        auto byte = [&](float f) { return Uint8(std::clamp(f, 0.f, 1.f) * alpha + .5f); };
        SDL_Color color{byte(tint.R), byte(tint.G), byte(tint.B), glow ? Uint8(0) : Uint8(alpha + .5f)};
        SDL_FPoint onPage{(region.Area.X + region.Area.W * c.TexturePosition.X) / pageSize,
                          (region.Area.Y + region.Area.H * c.TexturePosition.Y) / pageSize};
        corners.push_back({{at.X, at.Y}, color, onPage});
    }
    for (int i = 2; i < int(polygon.size()); i++) triangles.insert(triangles.end(), {first, first + i - 1, first + i});
}

void Renderer::DrawImage(const AtlasRegion& region, const Rect& target, const Gradient& gradient, const Rect& source) {
    const Vertex corners[] = {{{target.X, target.Y}, {source.X, source.Y}, gradient.Top},
                              {{target.MaxX(), target.Y}, {source.MaxX(), source.Y}, gradient.Top},
                              {{target.MaxX(), target.MaxY()}, {source.MaxX(), source.MaxY()}, gradient.Bottom},
                              {{target.X, target.MaxY()}, {source.X, source.MaxY()}, gradient.Bottom}};
    DrawPolygon(region, corners, gradient.Glow);
}

void Renderer::FillRect(const Rect& area, const Gradient& gradient) { DrawImage(GetWhiteRegion(), area, gradient); }
