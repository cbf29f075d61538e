#pragma once
#include <span>
#include <string>

#include "engine/base/Geometry.h"

struct Bitmap;
struct SDL_Window;

// Pixels of the reference screen that one unit of the world takes while the camera is at rest.
constexpr float PixelsPerUnit = 100;

// A bitmap that lies on one of the screen's textures, side by side with others, so that hundreds are drawn at once.
struct Patch {
    int Page = -1;
    int Age = 0;
    Rect Part;  // in pixels of the texture
};

// The colour of what is drawn, from its top to its bottom. Glow adds light to what is below instead of covering it.
struct Ink {
    Ink() = default;
    Ink(Color both, bool glow = false) : Top(both), Bottom(both), Glow(glow) {}
    Ink(Color top, Color bottom, bool glow = false) : Top(top), Bottom(bottom), Glow(glow) {}
    bool operator==(const Ink&) const = default;

    Color Top, Bottom;
    bool Glow = false;
};

// The one door to the screen. Everything is drawn in pixels of the reference screen, 1080 x 1920, from its upper left
// corner: taller phones show more below, wider ones more to the right.
namespace Draw {

// Opens a window; nothing if that fails. Without one, the first frame opens a screen that nobody sees.
SDL_Window* OpenWindow(const char* title, int width, int height);
// Whether somebody looks. If not, a frame is worth drawing only to save it.
bool IsWatched();
void Close();
// How many pixels a frame without a window has; 1080 x 1920 if never said.
void SetPixels(int width, int height);
Vec Pixels();

// The size of the whole screen in reference pixels.
Vec ScreenSize();
// Where reference pixels lie on the real ones: `In` says what a finger touches.
Space ScreenSpace();

// Starts a frame.
void Begin(Color background = {0, 0, 0, 1});
// Writes what was drawn since Begin as PNG. False: the file cannot be written.
bool Save(const std::string& path);
// Ends the frame and shows it.
void End();
// How many corners the last frame had: what it costs, whatever machine draws it.
int Corners();

// While it lives, everything is drawn inside this space, which lies inside the one before, and is tinted with it.
class Within {
public:
    explicit Within(const Space& space, Color tint = {});
    ~Within();
    Within(const Within&) = delete;
};
// While it lives, nothing is drawn outside of this upright rectangle, nor outside of earlier ones.
class Clip {
public:
    explicit Clip(const Rect& area);
    ~Clip();
    Clip(const Clip&) = delete;
};
// The space that things are drawn in now, seen from the real pixels.
const Space& Here();
// The upright rectangle in it that can be seen.
Rect Seen();
// Whether any of this rectangle would be seen.
bool Sees(const Rect& area);

// The longest side of a bitmap that a texture holds.
constexpr int LongestSide = 2046;
// Puts a bitmap on a texture. When much has gathered on them, what is seen least is forgotten between two frames: keep
// the recipe, ask Has, and put it there again.
Patch Keep(const Bitmap& bitmap);
bool Has(const Patch& patch);
// A spot of plain white, for whatever has no picture.
const Patch& White();

// A corner of a polygon, and the place on the patch that is seen there, 0 to 1 each way.
struct Corner {
    Point At, On;
    Color Tint;
};
// Draws a polygon without dents.
void Polygon(const Patch& patch, std::span<const Corner> corners, bool glow = false);
// Draws a patch, or a part of it, stretched over a rectangle.
void Image(const Patch& patch, const Rect& to, const Ink& ink = {}, const Rect& part = {0, 0, 1, 1});
// Draws a plain rectangle.
void Fill(const Rect& to, const Ink& ink);

}  // namespace Draw
