#pragma once
#include "engine/base/Fields.h"
#include "engine/pictures/Renderer.h"

// Parses the two colors of a gradient, such as "#8CEB5A,#3DB53A". A single color is used for both ends of the gradient.
bool FromText(std::string_view text, Gradient& result);
std::string ToText(const Gradient& gradient);

// The width and the color of an outline, such as "8,#8A4B1E". The color is optional; the default is white.
struct Edge {
    float Width = 0;
    Color Tint;
    bool operator==(const Edge&) const = default;
};
bool FromText(std::string_view text, Edge& result);
std::string ToText(const Edge& edge);

// A rounded rectangle, one of the layers of a frame.
struct FrameLayer {
    Rect Area;
    float CornerRadius = 0;
    Gradient Colors;
    float RingWidth = 0;     // 0 = filled
    float FadeDistance = 0;  // distance in pixels over which the border fades, inwards and outwards
    int RayCount = 0;        // number of light rays from the center; 0 = filled
};
// Draws a layer onto a bitmap. `zoom` is the number of bitmap pixels per layer pixel. `origin` is the position of the
// layer's coordinate origin in the bitmap.
void PaintFrameLayer(Bitmap& target, const FrameLayer& layer, float zoom = 1, Point origin = {});

// The look of a panel, button or badge.
struct FrameStyle {
    Gradient Fill = Color{0, 0, 0, 0};
    float R = 0;       // corner radius in pixels; values up to .5 are fractions of the shorter side
    ::Edge Edge;       // drawn inside the rectangle
    float Inner = 0;   // width of the light line inside the edge
    float Gloss = 0;   // opacity of the reflection on the upper half, up to 1
    float Side = 0;    // height of the thick underside below the rectangle
    float Shadow = 0;  // size of the soft shadow
    int Rays = 0;      // number of light rays from the center
    FIELDS(Fill, R, Edge, Inner, Gloss, Side, Shadow, Rays)

    bool IsVisible() const { return Fill.Top.A > 0 || Fill.Bottom.A > 0 || Edge.Width > 0; }
    // Returns the corner radius in pixels of a frame that covers `area`.
    float GetCornerRadius(const Rect& area) const { return R <= .5f ? R * std::min(area.W, area.H) : R; }
    // Returns the layers of a frame that covers `area`, from the lowest to the highest layer.
    std::vector<FrameLayer> GetLayers(const Rect& area) const;
    void Draw(const Rect& area, Color tint = {}) const;
};
