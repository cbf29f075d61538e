#pragma once
#include <deque>
#include <span>

#include "engine/pictures/Effect.h"
#include "engine/view/EffectVisual.h"

// Returns a shade of `tone` that is as light as `color`, or `color` itself if `tone` is transparent.
Color ApplyTone(Color tone, Color color);

// Draws a band with soft edges along these points. The width, in pixels, and the color change gradually from the first
// to the last point. The first `tipLength` points form a sharp tip.
void DrawRibbon(std::span<const Point> points, Range startAndEndWidth, const Gradient& gradient, int tipLength = 0);
// Draws the same band with a wide glow, which becomes transparent towards both edges.
void DrawGlowingRibbon(std::span<const Point> points, Range startAndEndWidth, const Gradient& gradient,
                       int tipLength = 0);

enum class RibbonEdges { Sharp, Glowing };
struct RibbonPoint {
    Point Position;
    float Width;
    Color Tint;
};
// Draws a band whose width and color change at each point.
void DrawRibbon(std::span<const RibbonPoint> points, RibbonEdges edges);

// A ring or a part of one: a bright line with a white core, and a half transparent band inside. Angles are in degrees,
// counterclockwise from the positive x axis. Lengths are in pixels.
struct Arc {
    // A blunt start is as thick as the arc. All other ends are pointed.
    enum class Ends { Pointed, StartBlunt };

    float Radius = 0;  // outer radius
    float Thickness = 0;
    float StartAngle = 0, Sweep = 360;  // 360 = a closed ring of constant thickness
    Ends Shape = Ends::Pointed;
    bool HasCore = true;  // whether there is a white line in the arc
};
void DrawArc(Point center, const Arc& arc, Color color);

// Draws the trails of objects that have disappeared, and what remains of their hits on the ground. These trails become
// shorter until they disappear too. Expects a transform from world coordinates, in pixels, to the screen.
void DrawRemainingTrails();
// Draws the flashes of the newest hits in the same way.
void DrawFlashesOfHits();

// A line in the coordinate system of its object, such as a laser, a rope, lightning or a ring. Several lines on top of
// each other form a beam.
//
//     beam     Line .3 to=4;0 color=#FFFFFF,#60C0FF glow
class Line : public EffectVisual {
public:
    Range Width{.1f};
    Point To{1, 0};             // end of a straight line, which starts at the object's position
    std::vector<Point> Places;  // points of the line; replaces `To` if not empty
    float Radius = 0;           // radius of a circle around the object; replaces `To` if not 0
    Gradient Color;             // colors at the start and at the end
    bool Glow = false;          // draws the line in the first color, with a glow in the second color around it
    float Jitter = 0;           // maximum random offset of the points, for lightning
    float Life = 0;             // seconds until the line disappears; 0 = never
    bool Tip = false;           // whether a straight line ends in a point beyond `To`, like a beam of light
    bool Soft = false;          // whether the line is only a wide glow, which fades towards both edges
    FIELDS(Width, To, Places, Radius, Color, Glow, Jitter, Life, Tip, Soft)
    float WidthFactor = 1;

    void Draw(const Rect& area, bool isGrey) override;

protected:
    void OnEnable() override;

private:
    std::vector<Point> GetPoints() const;
    float GetRemainingLifetimeFraction() const;
    Gradient GetColors() const;
    void DrawTip(std::span<const Point> points, float width, ::Color color) const;
    void DrawWithGlow(const std::vector<Point>& points, Range startAndEndWidth, const Gradient& colors) const;
    double startTime = 0;
};

// The look of a trail. Lengths are in pixels.
struct TrailStyle {
    Range Width;      // at the object and at the last point
    float CoreWidth;  // fraction of `Width`
    Gradient Colors;
    Picture Impact;  // see Trail::Impact
};

// The tail of a comet, which follows a moving object. It has a white core and a glow. When the object disappears, the
// tail remains for a moment and becomes shorter. If the object has hit something, the shape of a hit appears there.
//
//     trail    Trail .25 width=.3,0 color=#FFE9A0,#FF8A20
class Trail : public EffectVisual {
public:
    float Time = .3f;  // seconds until a point of the trail disappears
    Range Width{.25f, 0};
    Gradient Color = Gradient(::Color{1, 1, 1, .8f}, ::Color{1, 1, 1, 0});
    float Core = .3f;     // width of the white core, as a fraction of the trail's width
    float Remains = .8f;  // seconds for which the trail and the hit are visible after the object has disappeared
    Picture Impact = Picture::FindOrUsePlaceholder("Impact/Spark");  // white shape of a hit; gets the trail's color
    FIELDS(Time, Width, Color, Core, Remains, Impact)
    float SizeFactor = 1;     // multiplies `Width` and `Time`
    float RemainsFactor = 1;  // multiplies `Remains`
    float CoreFactor = 1;     // multiplies `Core`
    bool HasHit = false;      // whether to show `Impact` when the object disappears
    ACTIONS(Clear)

    void Clear() { points.clear(); }
    void Draw(const Rect& area, bool isGrey) override;

protected:
    void OnEnable() override {
        Clear();
        HasHit = false;
    }
    void OnDisable() override;
    void LateUpdate() override;

private:
    struct TrailPoint {
        double CreationTime;
        Point Position;  // position in world coordinates
    };
    void RemoveOldPoints(double now);
    TrailStyle GetStyle(float scale) const;
    std::deque<TrailPoint> points;  // newest first
};

// The crescent that a blade leaves behind while it circles around the origin of its parent. This component belongs to a
// child of the blade.
//
//     wake     Wake 90 width=.5 color=#FF8A1F
class Wake : public EffectVisual {
public:
    float Length = 90;  // degrees; negative behind a blade that circles counterclockwise
    float Width = .5f;
    ::Color Color;
    FIELDS(Length, Width, Color)
    float SizeFactor = 1;    // multiplies `Width`
    float LengthFactor = 1;  // multiplies `Length`
    bool HasCore = true;     // whether the crescent has a white line

    void Draw(const Rect& area, bool isGrey) override;
};
