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
constexpr int Border = 1;  // pixels around each region, so that filtering does not mix neighboring regions
constexpr int PageSize = Renderer::MaxTextureSide + 2 * Border;  // width and height of a texture in pixels
constexpr int PixelsBeforeTrim = 200000;  // rendered pixels until freed memory is returned to the system
constexpr size_t MaxVertices = 30000;     // per draw call

struct DrawState {
    Transform ToPixels;
    Color Tint;
};

SDL_Window* window = nullptr;
SDL_Renderer* renderer = nullptr;
SDL_Texture* offscreenTarget = nullptr;  // render target if there is no window
bool hasWindow = false;
int width = ReferenceWidth, height = ReferenceHeight;

// A texture that contains several regions.
struct Page {
    SDL_Texture* Texture = nullptr;
    int Age = 0;          // changes when the page is cleared, which invalidates old regions
    int VertexCount = 0;  // number of vertices in the last frame
};
std::vector<Page> pages;
RectPacker packer(PageSize);  // assigns space on the pages
int lastAge = 0;
int maxPages = 5;              // maximum number of pages, which take 16 MB each
bool hasClearedPages = false;  // whether pages were cleared at the start of this frame
int pixelsAdded = 0;           // rendered pixels since freed memory was last returned to the system
AtlasRegion whiteRegion;

std::vector<DrawState> states{{}};
std::vector<Rect> clips;
std::vector<SDL_Vertex> vertices;
std::vector<int> triangles;
int currentPage = -1;  // page of the collected triangles
int vertexCount = 0;

// Returns a blend mode for premultiplied colors. Vertices with alpha 0 are added to the background.
SDL_BlendMode MakeBlendMode() {
    return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                      SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

enum class WindowType { Visible, Hidden };
bool CreateRenderer(const char* title, int w, int h, WindowType type) {
    bool isVisible = type == WindowType::Visible;
    Renderer::ShutDown();
    if (!isVisible) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        LogError(std::string("Cannot initialize the video driver: ") + SDL_GetError());
        return false;
    }
    Uint32 flags = isVisible ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : SDL_WINDOW_HIDDEN;
    window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, w, h, flags);
    if (window)
        renderer =
            SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | (isVisible ? SDL_RENDERER_PRESENTVSYNC : 0));
    if (!renderer) {
        LogError(std::string("Cannot create a renderer: ") + SDL_GetError());
        return false;
    }
    hasWindow = isVisible;
    return true;
}

void ClearPage(int page) {
    SDL_DestroyTexture(pages[page].Texture);
    pages[page] = {};
    packer.ClearPage(page);
}

// Clears all pages that the last frame did not use, then the least used ones until fewer than `maxPages` remain.
// Pictures that are still needed are rendered again.
void ClearLeastUsedPages() {
    std::vector<int> usedPages = packer.GetUsedPages();
    std::ranges::stable_sort(usedPages, {}, [](int page) { return pages[page].VertexCount; });
    int remaining = int(usedPages.size());
    for (int page : usedPages) {
        if (pages[page].VertexCount > 0 && remaining < maxPages) break;
        ClearPage(page);
        remaining--;
    }
}

void Flush() {
    if (!triangles.empty())
        SDL_RenderGeometry(renderer, pages[currentPage].Texture, vertices.data(), int(vertices.size()),
                           triangles.data(), int(triangles.size()));
    vertices.clear();
    triangles.clear();
}

// Waits until the graphics driver has drawn the frame. In headless mode, nothing else limits the length of the driver's
// queue.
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
    const Rect& clip = clips.back();
    SDL_Rect area{int(clip.X), int(clip.Y), int(clip.W), int(clip.H)};
    constexpr SDL_Rect offScreen{-9, -9, 1, 1};
    if (clip.IsEmpty()) area = offScreen;  // SDL ignores an empty clip rectangle
    SDL_RenderSetClipRect(renderer, &area);
}

// Returns the bounding box of a transformed rectangle, in physical pixels.
Rect GetBounds(const Rect& r) {
    const Transform& s = states.back().ToPixels;
    Point c = s.Apply(r.Center());
    Vec x = s.XAxis * r.W, y = s.YAxis * r.H;
    return Rect::FromCenter(c, {std::fabs(x.X) + std::fabs(y.X), std::fabs(x.Y) + std::fabs(y.Y)});
}

// Rounds the borders of a rectangle to whole pixels.
Rect RoundToPixels(const Rect& r) {
    float x = std::round(r.X), y = std::round(r.Y);
    return {x, y, std::round(r.MaxX()) - x, std::round(r.MaxY()) - y};
}

Rect GetClipArea() { return clips.empty() ? Rect{0, 0, float(width), float(height)} : clips.back(); }

// Creates the offscreen render target again if the frame size has changed.
void ResizeOffscreenTarget() {
    int currentWidth = 0, currentHeight = 0;
    if (offscreenTarget) SDL_QueryTexture(offscreenTarget, nullptr, nullptr, &currentWidth, &currentHeight);
    if (currentWidth == width && currentHeight == height) return;
    if (offscreenTarget) SDL_DestroyTexture(offscreenTarget);
    offscreenTarget = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width, height);
}

bool CreateTexture(Page& page) {
    page.Texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, PageSize, PageSize);
    if (!page.Texture) {
        LogError(std::string("Cannot create a texture: ") + SDL_GetError());
        return false;
    }
    SDL_SetTextureBlendMode(page.Texture, MakeBlendMode());
    page.Age = ++lastAge;
    return true;
}
}  // namespace

SDL_Window* Renderer::OpenWindow(const char* title, int w, int h) {
    return CreateRenderer(title, w, h, WindowType::Visible) ? window : nullptr;
}

bool Renderer::HasVisibleWindow() {
    return hasWindow && !(SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
}

void Renderer::ShutDown() {
    if (renderer) {
        for (int page : packer.GetUsedPages()) ClearPage(page);
        if (offscreenTarget) SDL_DestroyTexture(std::exchange(offscreenTarget, nullptr));
        SDL_DestroyRenderer(std::exchange(renderer, nullptr));
    }
    if (window) {
        SDL_DestroyWindow(std::exchange(window, nullptr));
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    hasWindow = false;
}

void Renderer::SetOffscreenSize(int w, int h) {
    if (!hasWindow) {
        width = w;
        height = h;
    }
}

Vec Renderer::GetFramebufferSize() { return {float(width), float(height)}; }

Vec Renderer::GetScreenSize() { return GetFramebufferSize() / GetScreenTransform().GetAverageScale(); }

Transform Renderer::GetScreenTransform() {
    float zoom = std::min(float(width) / ReferenceWidth, float(height) / ReferenceHeight);
    return Transform::Create({}, {zoom, zoom});
}

void Renderer::BeginFrame(Color background) {
    constexpr int hiddenWindowSize = 64;  // the hidden window can be small, because frames are drawn to a texture
    if (!renderer && !CreateRenderer("", hiddenWindowSize, hiddenWindowSize, WindowType::Hidden)) return;
    hasClearedPages = int(packer.GetUsedPages().size()) > maxPages;
    if (hasClearedPages) ClearLeastUsedPages();
    for (Page& page : pages) page.VertexCount = 0;
    if (hasWindow) {
        SDL_GetRendererOutputSize(renderer, &width, &height);
    } else {
        ResizeOffscreenTarget();
        SDL_SetRenderTarget(renderer, offscreenTarget);
    }
    states = {{GetScreenTransform(), {}}};
    vertexCount = 0;
    clips.clear();
    ApplyClip();
    auto byte = [](float f) { return Uint8(std::clamp(f, 0.f, 1.f) * 255); };
    SDL_SetRenderDrawColor(renderer, byte(background.R), byte(background.G), byte(background.B), 255);
    SDL_RenderClear(renderer);
}

bool Renderer::SaveScreenshot(const std::string& path) {
    if (!renderer) return false;
    Flush();
    SDL_Surface* frame = SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24);
    bool saved = SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_RGB24, frame->pixels, frame->pitch) == 0 &&
                 IMG_SavePNG(frame, path.c_str()) == 0;
    if (!saved) LogError("Cannot save " + path + ": " + SDL_GetError());
    SDL_FreeSurface(frame);
    return saved;
}

void Renderer::EndFrame() {
    if (!renderer) return;
    Flush();
    if (hasWindow) SDL_RenderPresent(renderer);
    else WaitUntilDrawn();
    // Raise the limit if a single frame needs more pages.
    if (hasClearedPages) maxPages = std::max(maxPages, int(packer.GetUsedPages().size()));

    // Rendering pictures frees much memory. Return it to the system from time to time.
    if (pixelsAdded < PixelsBeforeTrim) return;
    pixelsAdded = 0;
    malloc_trim(0);
}

int Renderer::GetVertexCount() { return vertexCount; }

Renderer::TransformScope::TransformScope(const Transform& transform, Color tint) {
    const DrawState& outer = states.back();
    states.push_back({outer.ToPixels * transform, outer.Tint * tint});
}
Renderer::TransformScope::~TransformScope() { states.pop_back(); }

Renderer::ClipScope::ClipScope(const Rect& area) {
    Rect bounds = RoundToPixels(GetBounds(area));
    clips.push_back(clips.empty() ? bounds : bounds.Intersection(clips.back()));
    ApplyClip();
}
Renderer::ClipScope::~ClipScope() {
    clips.pop_back();
    ApplyClip();
}

const Transform& Renderer::GetCurrentTransform() { return states.back().ToPixels; }

Rect Renderer::GetVisibleArea() {
    Rect clipArea = GetClipArea();
    const Transform& transform = GetCurrentTransform();
    Point topLeft = transform.ApplyInverse(clipArea.MinCorner()),
          topRight = transform.ApplyInverse(Point{clipArea.MaxX(), clipArea.Y});
    Point bottomLeft = transform.ApplyInverse(Point{clipArea.X, clipArea.MaxY()}),
          bottomRight = transform.ApplyInverse(Point{clipArea.MaxX(), clipArea.MaxY()});
    float minX = std::min({topLeft.X, topRight.X, bottomLeft.X, bottomRight.X}),
          minY = std::min({topLeft.Y, topRight.Y, bottomLeft.Y, bottomRight.Y});
    return {minX, minY, std::max({topLeft.X, topRight.X, bottomLeft.X, bottomRight.X}) - minX,
            std::max({topLeft.Y, topRight.Y, bottomLeft.Y, bottomRight.Y}) - minY};
}

bool Renderer::IsAreaVisible(const Rect& area) { return !GetBounds(area).Intersection(GetClipArea()).IsEmpty(); }

AtlasRegion Renderer::AddToAtlas(const Bitmap& bitmap) {
    if (!renderer || std::max(bitmap.W, bitmap.H) > MaxTextureSide) return {};
    Bitmap padded = bitmap.MakePaddedCopy(Border);
    RectPacker::Place place = packer.Allocate(padded.W, padded.H);
    if (place.Page == int(pages.size())) pages.emplace_back();
    Page& page = pages[place.Page];
    if (!page.Texture && !CreateTexture(page)) return {};
    SDL_Rect area{place.X, place.Y, padded.W, padded.H};
    SDL_UpdateTexture(page.Texture, &area, padded.ToRgbaBytes(AlphaFormat::Premultiplied).data(), padded.W * 4);
    pixelsAdded += padded.W * padded.H;
    return {place.Page, page.Age, Rect{float(place.X), float(place.Y), float(padded.W), float(padded.H)}.Inset(Border)};
}

bool Renderer::IsInAtlas(const AtlasRegion& region) {
    return region.Page >= 0 && region.Page < int(pages.size()) && region.Age == pages[region.Page].Age;
}

const AtlasRegion& Renderer::GetWhiteRegion() {
    if (!IsInAtlas(whiteRegion)) {
        Bitmap spot(4, 4);
        for (auto& p : spot.Pixels) p = 1;
        whiteRegion = AddToAtlas(spot);
        whiteRegion.Area = whiteRegion.Area.Inset(1.5f);
    }
    return whiteRegion;
}

void Renderer::DrawPolygon(const AtlasRegion& region, std::span<const Vertex> polygon, bool additiveBlending) {
    if (!IsInAtlas(region)) return;
    if (region.Page != currentPage || vertices.size() > MaxVertices) Flush();
    currentPage = region.Page;
    vertexCount += int(polygon.size());
    pages[currentPage].VertexCount += int(polygon.size());
    const DrawState& state = states.back();
    int firstVertex = int(vertices.size());
    for (auto& vertex : polygon) {
        Point position = state.ToPixels.Apply(vertex.Position);
        Color tint = vertex.Tint * state.Tint;
        float alpha = std::clamp(tint.A, 0.f, 1.f) * 255;
        auto toPremultipliedByte = [&](float channel) { return Uint8(std::clamp(channel, 0.f, 1.f) * alpha + .5f); };
        SDL_Color color{toPremultipliedByte(tint.R), toPremultipliedByte(tint.G), toPremultipliedByte(tint.B),
                        additiveBlending ? Uint8(0) : Uint8(alpha + .5f)};
        SDL_FPoint texturePosition{(region.Area.X + region.Area.W * vertex.TexturePosition.X) / PageSize,
                                   (region.Area.Y + region.Area.H * vertex.TexturePosition.Y) / PageSize};
        vertices.push_back({{position.X, position.Y}, color, texturePosition});
    }
    for (int i = 2; i < int(polygon.size()); i++)
        triangles.insert(triangles.end(), {firstVertex, firstVertex + i - 1, firstVertex + i});
}

void Renderer::DrawImage(const AtlasRegion& region, const Rect& target, const Gradient& gradient, const Rect& source) {
    const Vertex vertices[] = {{{target.X, target.Y}, {source.X, source.Y}, gradient.Top},
                               {{target.MaxX(), target.Y}, {source.MaxX(), source.Y}, gradient.Top},
                               {{target.MaxX(), target.MaxY()}, {source.MaxX(), source.MaxY()}, gradient.Bottom},
                               {{target.X, target.MaxY()}, {source.X, source.MaxY()}, gradient.Bottom}};
    DrawPolygon(region, vertices, gradient.Glow);
}

void Renderer::FillRect(const Rect& area, const Gradient& gradient) { DrawImage(GetWhiteRegion(), area, gradient); }
