#pragma once
#include <span>
#include <string>

#include "engine/base/Geometry.h"

struct Bitmap;
struct SDL_Window;

// Pixels of the reference screen that one unit of the world takes while the camera is at rest.
constexpr float PixelsPerUnit = 100;

// A bitmap that lies on one of the screen's textures, side by side with others, so that hundreds are drawn at once.
struct AtlasRegion {
    int Page = -1;
    int Age = 0;
    Rect Area;  // in pixels of the texture
};

// The colour of what is drawn, from its top to its bottom. Glow adds light to what is below instead of covering it.
struct Gradient {
    Gradient() = default;
    Gradient(Color both, bool glow = false) : Top(both), Bottom(both), Glow(glow) {}
    Gradient(Color top, Color bottom, bool glow = false) : Top(top), Bottom(bottom), Glow(glow) {}
    bool operator==(const Gradient&) const = default;

    Color Top, Bottom;
    bool Glow = false;
};

// The one door to the screen. Everything is drawn in pixels of the reference screen, 1080 x 1920, from its upper left
// corner: taller phones show more below, wider ones more to the right.
namespace Renderer {

// Opens a window; nothing if that fails. Without one, the first frame opens a screen that nobody sees.
SDL_Window* OpenWindow(const char* title, int width, int height);
// Whether somebody looks. If not, a frame is worth drawing only to save it.
bool HasVisibleWindow();
void Close();
// How many pixels a frame without a window has; 1080 x 1920 if never said.
void SetOffscreenSize(int width, int height);
Vec GetPixelSize();

// The size of the whole screen in reference pixels.
Vec GetScreenSize();
// Where reference pixels lie on the real ones: `In` says what a finger touches.
Transform GetScreenTransform();

// Starts a frame.
void BeginFrame(Color background = {0, 0, 0, 1});
// Writes what was drawn since Begin as PNG. False: the file cannot be written.
bool SaveFrame(const std::string& path);
// Ends the frame and shows it.
void EndFrame();
// How many corners the last frame had: what it costs, whatever machine draws it.
int GetVertexCount();

// While it lives, everything is drawn inside this space, which lies inside the one before, and is tinted with it.
class TransformScope {
public:
    explicit TransformScope(const Transform& transform, Color tint = {});
    ~TransformScope();
    TransformScope(const TransformScope&) = delete;
};
// While it lives, nothing is drawn outside of this upright rectangle, nor outside of earlier ones.
class ClipScope {
public:
    explicit ClipScope(const Rect& area);
    ~ClipScope();
    ClipScope(const ClipScope&) = delete;
};
// The space that things are drawn in now, seen from the real pixels.
const Transform& GetTransform();
// The upright rectangle in it that can be seen.
Rect GetVisibleArea();
// Whether any of this rectangle would be seen.
bool IsAreaVisible(const Rect& area);

// The longest side of a bitmap that a texture holds.
constexpr int MaxTextureSide = 2046;
// Puts a bitmap on a texture. When much has gathered on them, what is seen least is forgotten between two frames: keep
// the recipe, ask Has, and put it there again.
AtlasRegion AddToAtlas(const Bitmap& bitmap);
bool IsInAtlas(const AtlasRegion& region);
// A spot of plain white, for whatever has no picture.
const AtlasRegion& GetWhiteRegion();

// A corner of a polygon, and the place on the patch that is seen there, 0 to 1 each way.
struct Vertex {
    Point Position, TexturePosition;
    Color Tint;
};
// Draws a polygon without dents.
void DrawPolygon(const AtlasRegion& region, std::span<const Vertex> vertices, bool glow = false);
// Draws a patch, or a part of it, stretched over a rectangle.
void DrawImage(const AtlasRegion& region, const Rect& target, const Gradient& gradient = {},
               const Rect& source = {0, 0, 1, 1});
// Draws a plain rectangle.
void FillRect(const Rect& area, const Gradient& gradient);

}  // namespace Renderer
