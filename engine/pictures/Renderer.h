#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

struct Bitmap;
struct SDL_Window;

// Reference pixels per world unit at the normal camera distance.
constexpr float PixelsPerUnit = 100;

// A bitmap on a shared texture. Sharing textures allows many pictures in a single draw call.
struct AtlasRegion {
    int Page = -1;
    int Generation = 0;  // the region is invalid if its page has another generation
    Rect Area;           // position and size in pixels of the texture
};

// The colors at the top and at the bottom of a drawn area. With `Glow`, they are added to the background.
struct Gradient {
    Gradient() = default;
    Gradient(Color both, bool glow = false) : Top(both), Bottom(both), Glow(glow) {}
    Gradient(Color top, Color bottom, bool glow = false) : Top(top), Bottom(bottom), Glow(glow) {}
    bool operator==(const Gradient&) const = default;

    Color Top, Bottom;
    bool Glow = false;
};

// Draws everything on the screen. Coordinates are reference pixels from the upper left corner. The reference size is
// 1080 × 1920; taller screens show more at the bottom, and wider ones more on the right.
namespace Renderer {

// Opens the window. Returns nullptr on failure. Without this call, the first frame creates a hidden render target.
SDL_Window* OpenWindow(const char* title, int width, int height);
// Whether there is a window that is neither hidden nor minimised. If not, drawing is only useful to save screenshots.
bool HasVisibleWindow();
void ShutDown();
// Sets the frame size for headless mode. The default is 1080 × 1920.
void SetOffscreenSize(int width, int height);
Vec GetFramebufferSize();

// Returns the size of the screen in reference pixels.
Vec GetScreenSize();
// Returns the transform from reference pixels to physical pixels. Its inverse converts the positions of touches.
Transform GetScreenTransform();

// Starts a frame.
void BeginFrame(Color background = {0, 0, 0, 1});
// Saves the current frame as a PNG file. Returns false on failure.
bool SaveScreenshot(const std::string& path);
// Finishes the frame and shows it.
void EndFrame();
// Clears the textures of the previous scene if there are more than usual. Pictures that are still needed are rendered
// again.
void ClearOldTextures();
// Returns the number of vertices in the last frame. Tests use it to measure drawing costs, because it is the same on
// all machines.
int GetVertexCount();

// Applies a transform and a tint to everything that is drawn while this object exists. Scopes can be nested.
class TransformScope {
public:
    explicit TransformScope(const Transform& transform, Color tint = {});
    ~TransformScope();
    TransformScope(const TransformScope&) = delete;
};
// Clips everything that is drawn while this object exists to the bounding box of `area`. Scopes can be nested.
class ClipScope {
public:
    explicit ClipScope(const Rect& area);
    ~ClipScope();
    ClipScope(const ClipScope&) = delete;
};
// Returns the current transform, from drawing coordinates to physical pixels.
const Transform& GetCurrentTransform();
// Returns the visible area in the current drawing coordinates.
Rect GetVisibleArea();
// Whether any part of the area is visible.
bool IsAreaVisible(const Rect& area);

// Maximum width and height of a bitmap for AddToAtlas().
constexpr int MaxTextureSide = 2046;
// Copies a bitmap to a texture. Textures that the last frame did not use can be cleared. So check
// IsStillInAtlas() before each use, and add the bitmap again if necessary.
AtlasRegion AddToAtlas(const Bitmap& bitmap);
bool IsStillInAtlas(const AtlasRegion& region);
// Returns a plain white region, for drawing without a picture.
const AtlasRegion& GetWhiteRegion();

// Reserves a texture of MaxTextureSide pixels for drawing on it with CanvasScope. Like pictures, it can be cleared
// between two frames, so check IsStillInAtlas() before each use.
AtlasRegion AddCanvas();
// Everything that is drawn while this object exists appears on a part of a canvas instead of the screen, with smooth
// edges. Replaces the previous content of this part.
class CanvasScope {
public:
    // `part` is in pixels of the canvas. `toPixels` converts drawing coordinates to pixels of this part.
    CanvasScope(const AtlasRegion& canvas, const Rect& part, const Transform& toPixels);
    ~CanvasScope();
    CanvasScope(const CanvasScope&) = delete;

private:
    AtlasRegion canvas;
    Rect part;
    std::vector<Rect> outerClips;
};

// A polygon corner. The texture position is a fraction of the region's size.
struct Vertex {
    Point Position, TexturePosition;
    Color Tint;
};
// Draws a convex polygon.
void DrawPolygon(const AtlasRegion& region, std::span<const Vertex> vertices, bool additiveBlending = false);
// Draws a region, stretched to `target`. `source` selects the part of the region, as fractions of its size.
void DrawImage(const AtlasRegion& region, const Rect& target, const Gradient& gradient = {},
               const Rect& source = {0, 0, 1, 1});
// Draws a rectangle without a texture.
void FillRect(const Rect& area, const Gradient& gradient);

}  // namespace Renderer
