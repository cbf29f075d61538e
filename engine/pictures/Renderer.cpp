#include "engine/pictures/Renderer.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>

#include <algorithm>
#include <vector>

#include "engine/base/Log.h"
#include "engine/pictures/Bitmap.h"
#include "engine/pictures/FadingScope.h"
#include "engine/pictures/RectPacker.h"

namespace {
constexpr int ReferenceWidth = 1080, ReferenceHeight = 1920;
constexpr int Border = 1;  // pixels around each region, so that filtering does not mix neighboring regions
constexpr int PageSize = Renderer::MaxTextureSide + 2 * Border;  // width and height of a texture in pixels
constexpr size_t VerticesPerDrawCall = 30000;

struct DrawState {
    Transform ToPixels;
    Color Tint;
};

SDL_Window* window = nullptr;
SDL_Renderer* renderer = nullptr;
SDL_Texture* offscreenTarget = nullptr;  // render target in headless mode
SDL_Texture* sketchTarget = nullptr;     // an enlarged part of a canvas while it is being drawn
bool isHeadless = true;                  // whether the window is hidden, as in tests
int width = ReferenceWidth, height = ReferenceHeight;

// A texture that contains several regions.
struct Page {
    SDL_Texture* Texture = nullptr;
    int Generation = 0;   // changes when the page is cleared, which invalidates old regions
    int VertexCount = 0;  // number of vertices in the last frame
};
std::vector<Page> pages;
RectPacker packer(PageSize);  // assigns space on the pages
int lastGeneration = 0;
constexpr int UsualPageCount = 5;  // pages take 16 MB each
int maxPages = UsualPageCount;     // with more pages, unused ones are cleared
bool wasOverPageLimit = false;     // whether there were too many pages at the start of this frame
AtlasRegion whiteRegion;

std::vector<DrawState> states{{}};
std::vector<Rect> clips;
std::vector<SDL_Vertex> collectedVertices;  // collected for the next draw call
std::vector<int> collectedTriangles;        // indexes of `collectedVertices`, three for each triangle
int currentPage = -1;                       // page of the collected triangles

// A circle in which everything is transparent. In physical pixels; radius 0 = none.
struct FadingCircle {
    Point Center;
    float Radius = 0;
};
std::vector<FadingCircle> fadingCircles;  // one for each FadingScope

// Returns a blend mode for premultiplied colors. Vertices with alpha 0 are added to the background.
SDL_BlendMode MakeBlendMode() {
    return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                      SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

void LogSdlError(const std::string& message) { LogError(message + ": " + SDL_GetError()); }

enum class WindowType { Visible, Hidden };

// Returns false on failure.
bool InitializeVideoDriver(WindowType type) {
    if (type == WindowType::Hidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    bool isInitialized = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    if (!isInitialized) LogSdlError("Cannot initialize the video driver");
    return isInitialized;
}

// Creates a window and its renderer. Returns false on failure.
bool CreateRenderer(const char* title, int windowWidth, int windowHeight, WindowType type) {
    Renderer::ShutDown();
    if (!InitializeVideoDriver(type)) return false;
    const bool isVisible = type == WindowType::Visible;
    const Uint32 windowFlags = isVisible ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : SDL_WINDOW_HIDDEN;
    window =
        SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, windowWidth, windowHeight, windowFlags);
    constexpr int anyDriver = -1;
    const Uint32 rendererFlags = SDL_RENDERER_ACCELERATED | (isVisible ? SDL_RENDERER_PRESENTVSYNC : 0);
    if (window) renderer = SDL_CreateRenderer(window, anyDriver, rendererFlags);
    if (!renderer) {
        LogSdlError("Cannot create a renderer");
        Renderer::ShutDown();
        return false;
    }
    isHeadless = !isVisible;
    return true;
}

void CreateHeadlessRenderer() {
    constexpr int windowSize = 64;  // the window can be small, because frames are drawn to a texture
    CreateRenderer("", windowSize, windowSize, WindowType::Hidden);
}

void ClearPage(int page) {
    SDL_DestroyTexture(pages[page].Texture);
    pages[page] = {};
    packer.ClearPage(page);
}

// Clears all pages that the last frame did not use.
void ClearUnusedPages() {
    for (int page : packer.GetUsedPages())
        if (pages[page].VertexCount == 0) ClearPage(page);
}

void DrawCollectedTriangles() {
    if (!collectedTriangles.empty())
        SDL_RenderGeometry(renderer, pages[currentPage].Texture, collectedVertices.data(),
                           int(collectedVertices.size()), collectedTriangles.data(), int(collectedTriangles.size()));
    collectedVertices.clear();
    collectedTriangles.clear();
}

// Waits until the graphics driver has drawn the frame. In headless mode, nothing else limits the length of the driver's
// queue.
void WaitUntilDrawn() {
    SDL_Rect corner{0, 0, 1, 1};
    Uint32 pixel = 0;
    SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof pixel);
}

// Clips all following triangles to the innermost clip area.
void ApplyClip() {
    DrawCollectedTriangles();
    if (clips.empty()) {
        SDL_RenderSetClipRect(renderer, nullptr);
        return;
    }
    const Rect& clip = clips.back();
    constexpr SDL_Rect offScreen{-9, -9, 1, 1};  // SDL ignores an empty clip rectangle
    SDL_Rect clipArea = clip.IsEmpty() ? offScreen : SDL_Rect{int(clip.X), int(clip.Y), int(clip.W), int(clip.H)};
    SDL_RenderSetClipRect(renderer, &clipArea);
}

// Returns the bounding box of a transformed rectangle, in physical pixels.
Rect GetBounds(const Rect& rect) {
    const Transform& toPixels = states.back().ToPixels;
    Vec horizontalSide = toPixels.XAxis * rect.W, verticalSide = toPixels.YAxis * rect.H;
    Vec size{std::fabs(horizontalSide.X) + std::fabs(verticalSide.X),
             std::fabs(horizontalSide.Y) + std::fabs(verticalSide.Y)};
    return Rect::FromCenter(toPixels.Apply(rect.Center()), size);
}

// Rounds the borders of a rectangle to whole pixels.
Rect RoundToPixels(const Rect& rect) {
    float x = std::round(rect.X), y = std::round(rect.Y);
    return {x, y, std::round(rect.MaxX()) - x, std::round(rect.MaxY()) - y};
}

Rect GetClipArea() { return clips.empty() ? Rect{0, 0, float(width), float(height)} : clips.back(); }

// Creates a render target again if it does not have the required size.
void ResizeTarget(SDL_Texture*& target, int requiredWidth, int requiredHeight) {
    int currentWidth = 0, currentHeight = 0;
    if (target) SDL_QueryTexture(target, nullptr, nullptr, &currentWidth, &currentHeight);
    if (currentWidth == requiredWidth && currentHeight == requiredHeight) return;
    if (target) SDL_DestroyTexture(target);
    target =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, requiredWidth, requiredHeight);
}

// `access` is SDL_TEXTUREACCESS_STATIC for pictures and SDL_TEXTUREACCESS_TARGET for canvases. Returns false on
// failure.
bool CreateTexture(Page& page, int access) {
    page.Texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, access, PageSize, PageSize);
    if (!page.Texture) {
        LogSdlError("Cannot create a texture");
        return false;
    }
    SDL_SetTextureBlendMode(page.Texture, MakeBlendMode());
    lastGeneration++;
    page.Generation = lastGeneration;
    return true;
}

// Copies a bitmap to a texture, with its upper left corner at (x, y).
void CopyToTexture(const Bitmap& bitmap, SDL_Texture* texture, int x, int y) {
    constexpr int bytesPerPixel = 4;
    const SDL_Rect area{x, y, bitmap.W, bitmap.H};
    const std::vector<uint8_t> bytes = bitmap.ToRgbaBytes(AlphaFormat::Premultiplied);
    SDL_UpdateTexture(texture, &area, bytes.data(), bitmap.W * bytesPerPixel);
}

void DestroyRenderer() {
    for (int page : packer.GetUsedPages()) ClearPage(page);
    if (offscreenTarget) SDL_DestroyTexture(offscreenTarget);
    if (sketchTarget) SDL_DestroyTexture(sketchTarget);
    SDL_DestroyRenderer(renderer);
    offscreenTarget = nullptr;
    sketchTarget = nullptr;
    renderer = nullptr;
}

void DestroyWindow() {
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    window = nullptr;
}
}  // namespace

SDL_Window* Renderer::OpenWindow(const char* title, int w, int h) {
    return CreateRenderer(title, w, h, WindowType::Visible) ? window : nullptr;
}

bool Renderer::HasVisibleWindow() {
    return !isHeadless && !(SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
}

void Renderer::ShutDown() {
    if (renderer) DestroyRenderer();
    if (window) DestroyWindow();
    isHeadless = true;
}

void Renderer::SetOffscreenSize(int frameWidth, int frameHeight) {
    if (!isHeadless) return;
    width = frameWidth;
    height = frameHeight;
}

Vec Renderer::GetFramebufferSize() { return {float(width), float(height)}; }

Vec Renderer::GetScreenSize() { return GetFramebufferSize() / GetScreenTransform().GetAverageScale(); }

Transform Renderer::GetScreenTransform() {
    float zoom = std::min(float(width) / ReferenceWidth, float(height) / ReferenceHeight);
    return Transform::Create({}, {zoom, zoom});
}

namespace {
// Selects the window or the offscreen texture as the target of the next frame.
void SelectRenderTarget() {
    if (isHeadless) {
        ResizeTarget(offscreenTarget, width, height);
        SDL_SetRenderTarget(renderer, offscreenTarget);
    } else {
        SDL_GetRendererOutputSize(renderer, &width, &height);
    }
}

void FillScreen(Color color) {
    auto toByte = [](float fraction) { return Uint8(std::clamp(fraction, 0.f, 1.f) * 255); };
    SDL_SetRenderDrawColor(renderer, toByte(color.R), toByte(color.G), toByte(color.B), SDL_ALPHA_OPAQUE);
    SDL_RenderClear(renderer);
}
}  // namespace

void Renderer::BeginFrame(Color background) {
    if (!renderer) CreateHeadlessRenderer();
    if (!renderer) return;

    wasOverPageLimit = int(packer.GetUsedPages().size()) > maxPages;
    if (wasOverPageLimit) ClearUnusedPages();
    for (Page& page : pages) page.VertexCount = 0;

    SelectRenderTarget();
    states = {DrawState{.ToPixels = GetScreenTransform()}};
    clips.clear();
    ApplyClip();
    FillScreen(background);
}

bool Renderer::SaveScreenshot(const std::string& path) {
    if (!renderer) return false;
    DrawCollectedTriangles();
    constexpr int bitsPerPixel = 24;
    SDL_Surface* frame = SDL_CreateRGBSurfaceWithFormat(0, width, height, bitsPerPixel, SDL_PIXELFORMAT_RGB24);
    bool isRead =
        frame && SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_RGB24, frame->pixels, frame->pitch) == 0;
    bool isSaved = isRead && IMG_SavePNG(frame, path.c_str()) == 0;
    if (!isSaved) LogSdlError("Cannot save " + path);
    SDL_FreeSurface(frame);
    return isSaved;
}

void Renderer::EndFrame() {
    if (!renderer) return;
    DrawCollectedTriangles();
    if (isHeadless) WaitUntilDrawn();
    else SDL_RenderPresent(renderer);
    // Raise the limit if a single frame needs more pages.
    if (wasOverPageLimit) maxPages = std::max(maxPages, int(packer.GetUsedPages().size()));
}

void Renderer::ClearOldTextures() {
    const std::vector<int> usedPages = packer.GetUsedPages();
    if (int(usedPages.size()) <= UsualPageCount) return;
    for (int page : usedPages) ClearPage(page);
    maxPages = UsualPageCount;
}

int Renderer::GetVertexCount() {
    int count = 0;
    for (const Page& page : pages) count += page.VertexCount;
    return count;
}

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

Renderer::FadingScope::FadingScope(Point center, float radius) {
    const Transform& toPixels = GetCurrentTransform();
    fadingCircles.push_back({toPixels.Apply(center), radius * toPixels.GetAverageScale()});
}
Renderer::FadingScope::~FadingScope() { fadingCircles.pop_back(); }

const Transform& Renderer::GetCurrentTransform() { return states.back().ToPixels; }

Rect Renderer::GetVisibleArea() {
    const Rect clipArea = GetClipArea();
    const Transform& transform = GetCurrentTransform();
    const Point corners[] = {transform.ApplyInverse(clipArea.MinCorner()),
                             transform.ApplyInverse(Point{clipArea.MaxX(), clipArea.Y}),
                             transform.ApplyInverse(Point{clipArea.X, clipArea.MaxY()}),
                             transform.ApplyInverse(Point{clipArea.MaxX(), clipArea.MaxY()})};
    auto [leftmost, rightmost] = std::ranges::minmax(corners, {}, &Point::X);
    auto [highest, lowest] = std::ranges::minmax(corners, {}, &Point::Y);
    return {leftmost.X, highest.Y, rightmost.X - leftmost.X, lowest.Y - highest.Y};
}

bool Renderer::IsAreaVisible(const Rect& area) { return !GetBounds(area).Intersection(GetClipArea()).IsEmpty(); }

namespace {
// Reserves a region and the border around it. Returns an invalid region on failure.
AtlasRegion AllocateRegion(int regionWidth, int regionHeight, int access) {
    const auto [pageIndex, x, y] = packer.AllocateRect(regionWidth + 2 * Border, regionHeight + 2 * Border);
    if (pageIndex == int(pages.size())) pages.emplace_back();
    Page& page = pages[pageIndex];
    if (!page.Texture && !CreateTexture(page, access)) {
        packer.ClearPage(pageIndex);
        return {};
    }
    const Rect area{float(x + Border), float(y + Border), float(regionWidth), float(regionHeight)};
    return {.Page = pageIndex, .Generation = page.Generation, .Area = area};
}
}  // namespace

AtlasRegion Renderer::AddToAtlas(const Bitmap& bitmap) {
    const bool isTooLarge = std::max(bitmap.W, bitmap.H) > MaxTextureSide;
    if (!renderer || isTooLarge) return {};
    const AtlasRegion region = AllocateRegion(bitmap.W, bitmap.H, SDL_TEXTUREACCESS_STATIC);
    if (!IsStillInAtlas(region)) return region;
    const Bitmap padded = bitmap.MakePaddedCopy(Border);
    CopyToTexture(padded, pages[region.Page].Texture, int(region.Area.X) - Border, int(region.Area.Y) - Border);
    return region;
}

AtlasRegion Renderer::AddCanvas() {
    if (!renderer) return {};
    return AllocateRegion(MaxTextureSide, MaxTextureSide, SDL_TEXTUREACCESS_TARGET);
}

namespace {
constexpr int SketchZoom = 2;  // canvases are drawn enlarged and then reduced, which smooths all edges

SDL_Texture* GetScreenTarget() { return isHeadless ? offscreenTarget : nullptr; }
}  // namespace

Renderer::CanvasScope::CanvasScope(const AtlasRegion& canvas, const Rect& part, const Transform& toPixels)
    : canvas(canvas), part(part), outerClips(std::move(clips)) {
    DrawCollectedTriangles();
    const Vec sketchSize = part.Size() * SketchZoom;
    ResizeTarget(sketchTarget, int(sketchSize.X), int(sketchSize.Y));
    SDL_SetRenderTarget(renderer, sketchTarget);
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, SDL_ALPHA_TRANSPARENT);
    SDL_RenderClear(renderer);
    states.push_back({.ToPixels = Transform::Create({}, {SketchZoom, SketchZoom}) * toPixels});
    clips = {{0, 0, sketchSize.X, sketchSize.Y}};
}

Renderer::CanvasScope::~CanvasScope() {
    DrawCollectedTriangles();
    if (IsStillInAtlas(canvas)) {
        const SDL_Rect target{int(canvas.Area.X + part.X), int(canvas.Area.Y + part.Y), int(part.W), int(part.H)};
        SDL_SetRenderTarget(renderer, pages[canvas.Page].Texture);
        SDL_SetTextureBlendMode(sketchTarget, SDL_BLENDMODE_NONE);
        SDL_RenderCopy(renderer, sketchTarget, nullptr, &target);
    }
    SDL_SetRenderTarget(renderer, GetScreenTarget());
    states.pop_back();
    clips = std::move(outerClips);
    ApplyClip();
}

bool Renderer::IsStillInAtlas(const AtlasRegion& region) {
    const bool hasPage = region.Page >= 0 && region.Page < int(pages.size());
    return hasPage && region.Generation == pages[region.Page].Generation;
}

const AtlasRegion& Renderer::GetWhiteRegion() {
    if (!IsStillInAtlas(whiteRegion)) {
        Bitmap whiteSquare(4, 4);
        std::ranges::fill(whiteSquare.Pixels, Pixel(1));
        whiteRegion = AddToAtlas(whiteSquare);
        whiteRegion.Area = whiteRegion.Area.Inset(1.5f);  // only the center, so that filtering has no effect
    }
    return whiteRegion;
}

namespace {
// Returns a color with premultiplied alpha. For additive blending, the alpha itself is 0.
SDL_Color ToSdlColor(const Color& color, bool additiveBlending) {
    float alpha = std::clamp(color.A, 0.f, 1.f) * 255;
    auto premultiply = [alpha](float channel) { return Uint8(std::clamp(channel, 0.f, 1.f) * alpha + .5f); };
    Uint8 blendingAlpha = additiveBlending ? 0 : Uint8(alpha + .5f);
    return {premultiply(color.R), premultiply(color.G), premultiply(color.B), blendingAlpha};
}

// Returns the opacity that the FadingScopes give to this position, in physical pixels.
float GetOpacityAt(Point position) {
    constexpr float invisibleShare = .58f;  // fraction of the radius
    float opacity = 1;
    for (const FadingCircle& circle : fadingCircles) {
        if (circle.Radius <= 0) continue;
        const float relativeDistance = Distance(position, circle.Center) / circle.Radius;
        opacity = std::min(opacity, (relativeDistance - invisibleShare) / (1 - invisibleShare));
    }
    return std::max(opacity, 0.f);
}

SDL_Vertex ToSdlVertex(const Renderer::Vertex& vertex, const Rect& regionArea, bool additiveBlending) {
    const DrawState& state = states.back();
    Point position = state.ToPixels.Apply(vertex.Position);
    Color color = vertex.Tint * state.Tint;
    color.A *= GetOpacityAt(position);
    SDL_FPoint texturePosition{(regionArea.X + regionArea.W * vertex.TexturePosition.X) / PageSize,
                               (regionArea.Y + regionArea.H * vertex.TexturePosition.Y) / PageSize};
    return {{position.X, position.Y}, ToSdlColor(color, additiveBlending), texturePosition};
}

// Divides a convex polygon into triangles. All of them contain its first corner.
void AppendTriangleFan(int firstVertex, int cornerCount) {
    for (int corner = 2; corner < cornerCount; corner++)
        collectedTriangles.insert(collectedTriangles.end(),
                                  {firstVertex, firstVertex + corner - 1, firstVertex + corner});
}
}  // namespace

void Renderer::DrawPolygon(const AtlasRegion& region, std::span<const Vertex> polygon, bool additiveBlending) {
    if (!IsStillInAtlas(region)) return;
    const bool needsOtherTexture = region.Page != currentPage;
    const bool hasEnoughForDrawCall = collectedVertices.size() > VerticesPerDrawCall;
    if (needsOtherTexture || hasEnoughForDrawCall) DrawCollectedTriangles();
    currentPage = region.Page;
    pages[currentPage].VertexCount += int(polygon.size());
    AppendTriangleFan(int(collectedVertices.size()), int(polygon.size()));
    for (const Vertex& vertex : polygon)
        collectedVertices.push_back(ToSdlVertex(vertex, region.Area, additiveBlending));
}

namespace {
bool IsInFadingCircle(const Rect& target) {
    return std::ranges::any_of(fadingCircles, [bounds = GetBounds(target)](const FadingCircle& circle) {
        const float diameter = 2 * circle.Radius;
        const Rect circleBounds = Rect::FromCenter(circle.Center, {diameter, diameter});
        return diameter > 0 && !bounds.Intersection(circleBounds).IsEmpty();
    });
}

// Draws an image in several parts, because the opacity can only change from one corner of a part to the next.
void DrawFadingImage(const AtlasRegion& region, const Rect& target, const Gradient& gradient, const Rect& source) {
    constexpr float maxPartSide = 40;  // physical pixels
    constexpr int maxPartsPerSide = 12;
    const Vec size = GetBounds(target).Size();
    const int count = std::clamp(int(std::max(size.X, size.Y) / maxPartSide), 1, maxPartsPerSide);
    const auto makeVertex = [&](int column, int row) {
        const float x = float(column) / float(count), y = float(row) / float(count);
        return Renderer::Vertex{{target.X + target.W * x, target.Y + target.H * y},
                                {source.X + source.W * x, source.Y + source.H * y},
                                Lerp(gradient.Top, gradient.Bottom, y)};
    };
    for (int row = 0; row < count; row++)
        for (int column = 0; column < count; column++) {
            const Renderer::Vertex corners[] = {makeVertex(column, row), makeVertex(column + 1, row),
                                                makeVertex(column + 1, row + 1), makeVertex(column, row + 1)};
            Renderer::DrawPolygon(region, corners, gradient.Glow);
        }
}
}  // namespace

void Renderer::DrawImage(const AtlasRegion& region, const Rect& target, const Gradient& gradient, const Rect& source) {
    if (IsInFadingCircle(target)) {
        DrawFadingImage(region, target, gradient, source);
        return;
    }
    const Vertex corners[] = {{{target.X, target.Y}, {source.X, source.Y}, gradient.Top},
                              {{target.MaxX(), target.Y}, {source.MaxX(), source.Y}, gradient.Top},
                              {{target.MaxX(), target.MaxY()}, {source.MaxX(), source.MaxY()}, gradient.Bottom},
                              {{target.X, target.MaxY()}, {source.X, source.MaxY()}, gradient.Bottom}};
    DrawPolygon(region, corners, gradient.Glow);
}

void Renderer::FillRect(const Rect& area, const Gradient& gradient) { DrawImage(GetWhiteRegion(), area, gradient); }
