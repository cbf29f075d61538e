#pragma once
#include <cmath>

constexpr float DegreesPerRadian = 57.29578f;

// A vector, such as an offset, a size or a velocity.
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
    // Returns the angle to the x axis in degrees, counterclockwise.
    float AngleDegrees() const { return std::atan2(Y, X) * DegreesPerRadian; }
    // Multiplies each coordinate by its own factor.
    Vec ScaledBy(Vec factors) const { return {X * factors.X, Y * factors.Y}; }
    Vec Rotated(float degrees) const {
        float a = degrees / DegreesPerRadian, c = std::cos(a), s = std::sin(a);
        return {X * c - Y * s, X * s + Y * c};
    }
};
inline Vec operator*(float f, Vec v) { return v * f; }
inline float Dot(Vec a, Vec b) { return a.X * b.X + a.Y * b.Y; }

// A unit vector, or the zero vector if there is no direction.
class Direction {
public:
    Direction() = default;
    // Normalizes the vector. Vectors that are almost zero give no direction.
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

// A position. Subtracting two points gives a Vec. Points cannot be added.
struct Point {
    float X = 0, Y = 0;

    Point operator+(Vec v) const { return {X + v.X, Y + v.Y}; }
    Point operator-(Vec v) const { return {X - v.X, Y - v.Y}; }
    Vec operator-(Point o) const { return {X - o.X, Y - o.Y}; }
    Point& operator+=(Vec v) { return *this = *this + v; }
    Point& operator-=(Vec v) { return *this = *this - v; }
    bool operator==(const Point&) const = default;
    // Returns the vector from the origin to this point.
    Vec ToVec() const { return {X, Y}; }
};

inline float SquaredDistance(Point a, Point b) { return (a - b).SquaredLength(); }
inline float Distance(Point a, Point b) { return (a - b).Length(); }
inline Point Lerp(Point a, Point b, float t) { return a + (b - a) * t; }
inline Vec Lerp(Vec a, Vec b, float t) { return a + (b - a) * t; }
inline float Lerp(float a, float b, float t) { return a + (b - a) * t; }
// Maps 0–1 to 0–1 with a slow start and end.
inline float SmoothStep(float t) { return t * t * (3 - 2 * t); }
// Returns `position`, moved by at most `maxDistance` towards `goal`.
inline Point MoveTowards(Point position, Point goal, float maxDistance) {
    Vec offset = goal - position;
    float length = offset.Length();
    return length <= maxDistance ? goal : position + offset * (maxDistance / length);
}

// An axis-aligned rectangle, given by its minimum corner and its size.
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
    // Returns the point of the rectangle that is closest to `point`.
    Point ClosestPoint(Point point) const {
        return {std::fmax(X, std::fmin(point.X, MaxX())), std::fmax(Y, std::fmin(point.Y, MaxY()))};
    }
    // Returns a rectangle that is smaller by `margin` on each side, or larger if `margin` is negative.
    Rect Inset(float margin) const { return {X + margin, Y + margin, W - 2 * margin, H - 2 * margin}; }
    // Returns a rectangle that is larger by `margin` on each side.
    Rect Expanded(float margin) const { return Inset(-margin); }
    // Returns the area that both rectangles cover. It is empty if they do not overlap.
    Rect Intersection(Rect other) const {
        float x = std::fmax(X, other.X), y = std::fmax(Y, other.Y);
        return {x, y, std::fmin(MaxX(), other.MaxX()) - x, std::fmin(MaxY(), other.MaxY()) - y};
    }
};

// A scale, rotation and translation that converts local coordinates to those of the parent.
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
    // Combines two transforms. `inner` is applied first.
    Transform operator*(const Transform& inner) const {
        return {Apply(inner.XAxis), Apply(inner.YAxis), Apply(inner.Origin)};
    }
    // Returns the geometric mean of the scale factors of both axes.
    float GetAverageScale() const { return std::sqrt(std::fabs(XAxis.X * YAxis.Y - XAxis.Y * YAxis.X)); }
};

struct Color {
    float R = 1, G = 1, B = 1, A = 1;
    bool operator==(const Color&) const = default;
    Color WithAlpha(float alpha) const { return {R, G, B, alpha}; }
    // Returns the perceived brightness, from 0 to 1.
    float Luminance() const { return .3f * R + .59f * G + .11f * B; }
    // Parses "#RRGGBB" or "#RRGGBBAA". Returns white if the text is invalid.
    static Color FromHex(const char* hex);
};
// Multiplies two colors channel by channel, for example to tint a texture.
inline Color operator*(const Color& a, const Color& b) { return {a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A}; }
inline Color Lerp(const Color& a, const Color& b, float t) {
    return {Lerp(a.R, b.R, t), Lerp(a.G, b.G, t), Lerp(a.B, b.B, t), Lerp(a.A, b.A, t)};
}
