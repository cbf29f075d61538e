#pragma once
#include <cmath>

constexpr float DegreesPerRadian = 57.29578f;

// A displacement: how far apart two places are, how big a thing is, how fast it goes.
struct Vec {
    float X = 0, Y = 0;

    Vec operator+(Vec o) const { return {X + o.X, Y + o.Y}; }
    Vec operator-(Vec o) const { return {X - o.X, Y - o.Y}; }
    Vec operator-() const { return {-X, -Y}; }
    Vec operator*(float f) const { return {X * f, Y * f}; }
    Vec operator/(float f) const { return {X / f, Y / f}; }
    Vec& operator+=(Vec o) { return *this = *this + o; }
    Vec& operator-=(Vec o) { return *this = *this - o; }
    Vec& operator*=(float f) { return *this = *this * f; }
    bool operator==(const Vec&) const = default;

    float SquaredLength() const { return X * X + Y * Y; }
    float Length() const { return std::sqrt(SquaredLength()); }
    // The angle to the x axis in degrees, counted against the clock.
    float AngleDegrees() const { return std::atan2(Y, X) * DegreesPerRadian; }
    // Each axis by its own factor.
    Vec ScaledBy(Vec factors) const { return {X * factors.X, Y * factors.Y}; }
    Vec Rotated(float degrees) const {
        float a = degrees / DegreesPerRadian, c = std::cos(a), s = std::sin(a);
        return {X * c - Y * s, X * s + Y * c};
    }
};
inline Vec operator*(float f, Vec v) { return v * f; }
inline float Dot(Vec a, Vec b) { return a.X * b.X + a.Y * b.Y; }

// Which way, without how far: always one unit long, or nothing at all where there is no way to point.
class Direction {
public:
    Direction() = default;
    // The way a displacement points; a displacement of nothing points nowhere.
    explicit Direction(Vec vec) {
        float length = vec.Length();
        if (length > 1e-5f) unit = vec / length;
    }
    static Direction FromDegrees(float degrees) { return Direction(Vec{1, 0}.Rotated(degrees)); }

    operator Vec() const { return unit; }
    Vec operator*(float length) const { return unit * length; }
    Direction operator-() const { return Direction(-unit); }
    float X() const { return unit.X; }
    float Y() const { return unit.Y; }
    float AngleDegrees() const { return unit.AngleDegrees(); }
    Direction Rotated(float degrees) const { return Direction(unit.Rotated(degrees)); }
    explicit operator bool() const { return unit != Vec{}; }

private:
    Vec unit;
};

// A place. Two places have no sum; their difference is a displacement.
struct Point {
    float X = 0, Y = 0;

    Point operator+(Vec v) const { return {X + v.X, Y + v.Y}; }
    Point operator-(Vec v) const { return {X - v.X, Y - v.Y}; }
    Vec operator-(Point o) const { return {X - o.X, Y - o.Y}; }
    Point& operator+=(Vec v) { return *this = *this + v; }
    Point& operator-=(Vec v) { return *this = *this - v; }
    bool operator==(const Point&) const = default;
    // The displacement from the origin of whatever space the place is in.
    Vec ToVec() const { return {X, Y}; }
};

inline float SquaredDistance(Point a, Point b) { return (a - b).SquaredLength(); }
inline float Distance(Point a, Point b) { return (a - b).Length(); }
inline Point Lerp(Point a, Point b, float t) { return a + (b - a) * t; }
inline Vec Lerp(Vec a, Vec b, float t) { return a + (b - a) * t; }
inline float Lerp(float a, float b, float t) { return a + (b - a) * t; }
// The same way from 0 to 1, but it sets out and arrives softly.
inline float SmoothStep(float t) { return t * t * (3 - 2 * t); }
// One step of at most `maxDistance` towards the goal, never past it.
inline Point MoveTowards(Point position, Point goal, float maxDistance) {
    Vec way = goal - position;
    float length = way.Length();
    return length <= maxDistance ? goal : position + way * (maxDistance / length);
}

// An upright rectangle: its least corner and its size.
struct Rect {
    float X = 0, Y = 0, W = 0, H = 0;

    static Rect FromCenter(Point center, Vec size) {
        return {center.X - size.X / 2, center.Y - size.Y / 2, size.X, size.Y};
    }
    bool operator==(const Rect&) const = default;

    float MaxX() const { return X + W; }
    float MaxY() const { return Y + H; }
    Point MinCorner() const { return {X, Y}; }
    Point Center() const { return {X + W / 2, Y + H / 2}; }
    Vec Size() const { return {W, H}; }
    bool IsEmpty() const { return W <= 0 || H <= 0; }
    bool Contains(Point point) const { return point.X >= X && point.Y >= Y && point.X < MaxX() && point.Y < MaxY(); }
    Rect Translated(Vec offset) const { return {X + offset.X, Y + offset.Y, W, H}; }
    // The nearest place that is not outside.
    Point ClosestPoint(Point point) const {
        return {std::fmax(X, std::fmin(point.X, MaxX())), std::fmax(Y, std::fmin(point.Y, MaxY()))};
    }
    // Smaller by that much on every side; bigger for less than nothing.
    Rect Inset(float margin) const { return {X + margin, Y + margin, W - 2 * margin, H - 2 * margin}; }
    // What both cover.
    Rect Intersection(Rect other) const {
        float x = std::fmax(X, other.X), y = std::fmax(Y, other.Y);
        return {x, y, std::fmin(MaxX(), other.MaxX()) - x, std::fmin(MaxY(), other.MaxY()) - y};
    }
};

// One space inside another: where what stands in the inner one is seen from the outer.
struct Transform {
    Vec XAxis{1, 0}, YAxis{0, 1};
    Point Origin;

    static Transform Create(Point origin, Vec scale = {1, 1}, float degrees = 0) {
        return {Vec{scale.X, 0}.Rotated(degrees), Vec{0, scale.Y}.Rotated(degrees), origin};
    }
    Vec Apply(Vec vec) const { return XAxis * vec.X + YAxis * vec.Y; }
    Point Apply(Point point) const { return Origin + Apply(point.ToVec()); }
    Point ApplyInverse(Point point) const {
        Vec v = point - Origin;
        float area = XAxis.X * YAxis.Y - XAxis.Y * YAxis.X;
        if (area == 0) return {};
        return {(v.X * YAxis.Y - v.Y * YAxis.X) / area, (XAxis.X * v.Y - XAxis.Y * v.X) / area};
    }
    // A space inside this one, seen from the outside of this one.
    Transform operator*(const Transform& inner) const {
        return {Apply(inner.XAxis), Apply(inner.YAxis), Apply(inner.Origin)};
    }
    // How much bigger things look, both ways taken together.
    float GetScale() const { return std::sqrt(std::fabs(XAxis.X * YAxis.Y - XAxis.Y * YAxis.X)); }
};

struct Color {
    float R = 1, G = 1, B = 1, A = 1;
    bool operator==(const Color&) const = default;
    Color WithAlpha(float alpha) const { return {R, G, B, alpha}; }
    // How bright it looks, from 0 to 1: green counts most.
    float Luminance() const { return .3f * R + .59f * G + .11f * B; }
    // "#RRGGBB" or "#RRGGBBAA"; white for anything else.
    static Color FromHex(const char* hex);
};
// One colour seen through another.
inline Color operator*(const Color& a, const Color& b) { return {a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A}; }
inline Color Lerp(const Color& a, const Color& b, float t) {
    return {Lerp(a.R, b.R, t), Lerp(a.G, b.G, t), Lerp(a.B, b.B, t), Lerp(a.A, b.A, t)};
}
