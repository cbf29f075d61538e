#pragma once
#include <deque>
#include <span>

#include "engine/pictures/Effect.h"
#include "engine/screen/Visual.h"

// Draws a soft band along a row of places. Its width, in pixels, and its colour change from the first to the last.
void DrawRibbon(std::span<const Point> points, Range width, const Gradient& gradient);

// A line through places of its object's space: a laser, a rope, lightning, a ring of it.
//
//     beam     Line .3 to=4;0 color=#FFFFFF,#60C0FF glow
class Line : public Visual {
public:
    Range Width{.1f};
    Point To{1, 0};             // from its object's place
    std::vector<Point> Places;  // instead, if there are any
    float Radius = 0;           // or a circle around it
    Gradient Color;             // from one end to the other
    bool Glow = false;          // then it has the first colour inside, and the second around it
    float Jitter = 0;           // lightning: how far it strays
    float Life = 0;             // seconds until it has thinned out; 0: it stays
    FIELDS(Width, To, Places, Radius, Color, Glow, Jitter, Life)
    float WidthFactor = 1;  // times its width

    void Draw(const Rect& area, bool isGrey) override;

protected:
    void OnEnable() override;

private:
    std::vector<Point> GetPoints() const;
    double since = 0;
};

// The band that something fast leaves behind.
//
//     trail    Trail .25 width=.3,0 color=#FFE9A0C0,#FF8A2000
class Trail : public Visual {
public:
    float Time = .3f;  // how long it can be seen
    Range Width{.25f, 0};
    Gradient Color = Gradient(::Color{1, 1, 1, .8f}, ::Color{1, 1, 1, 0});
    bool Glow = false;
    FIELDS(Time, Width, Color, Glow)
    float SizeFactor = 1;  // times its width, and times how long it can be seen
    ACTIONS(Clear)

    void Clear() { places.clear(); }
    void Draw(const Rect& area, bool isGrey) override;

protected:
    void OnEnable() override { Clear(); }
    void OnDisable() override { Clear(); }
    void LateUpdate() override;

private:
    struct Mark {
        double When;
        Point Where;  // in the world
    };
    std::deque<Mark> places;  // the newest first
};
