#pragma once
#include "engine/base/Fields.h"
#include "engine/pictures/Renderer.h"

// "#8CEB5A,#3DB53A", or one colour for both.
bool FromText(std::string_view text, Gradient& result);
std::string ToText(const Gradient& gradient);

// A line around something: "8,#8A4B1E". White if only the width is given.
struct Edge {
    float Width = 0;
    Color Tint;
    bool operator==(const Edge&) const = default;
};
bool FromText(std::string_view text, Edge& result);
std::string ToText(const Edge& edge);

// One layer of colour in the shape of a rectangle with round corners.
struct FrameLayer {
    Rect Area;
    float R = 0;
    Gradient Colors;
    float Ring = 0;  // only a ring of this width along the border; 0 fills everything
    float Soft = 0;  // over how many pixels the border fades, both ways
    int Rays = 0;    // only so many rays from the middle
};
// Paints a coat on a bitmap. What lies at the origin of the coat's space comes to lie at `origin`.
void PaintLayer(Bitmap& target, const FrameLayer& layer, float zoom, Point origin);

// What panels, buttons and badges are made of.
struct FrameStyle {
    Gradient Fill = Color{0, 0, 0, 0};
    float R = 0;       // radius of the corners in pixels; up to .5, in parts of the smaller side
    ::Edge Edge;       // inside the rectangle
    float Inner = 0;   // width of the light rim inside the edge
    float Gloss = 0;   // light on the upper half, up to 1
    float Side = 0;    // how far the thick underside shows below the rectangle
    float Shadow = 0;  // how far the soft shadow falls
    int Rays = 0;      // light rays from the middle
    FIELDS(Fill, R, Edge, Inner, Gloss, Side, Shadow, Rays)

    bool IsVisible() const { return Fill.Top.A > 0 || Fill.Bottom.A > 0 || Edge.Width > 0; }
    // Of its corners in one size.
    float GetCornerRadius(const Rect& area) const { return R <= .5f ? R * std::min(area.W, area.H) : R; }
    // Its layers for one size, the lowest first.
    std::vector<FrameLayer> GetLayers(const Rect& area) const;
    void Draw(const Rect& area, Color tint = {}) const;
};
