#include "engine/view/Ribbon.h"

#include <cmath>

#include "engine/base/Time.h"
#include "engine/pictures/Bitmap.h"

COMPONENT(Line)
COMPONENT(Trail)

namespace {
// White, and soft at its upper and lower side.
const AtlasRegion& Band() {
    static AtlasRegion band;
    if (!Renderer::IsInAtlas(band)) {
        Bitmap bitmap(4, 32);
        for (int y = 0; y < 32; y++)
            for (int x = 0; x < 4; x++) {
                float side = std::fabs(y - 15.5f) / 15.5f;
                bitmap.At(x, y) = std::clamp((1 - side) * 2.5f, 0.f, 1.f);
            }
        band = Renderer::AddToAtlas(bitmap);
    }
    return band;
}

Point Pixels(Point local) { return {local.X * PixelsPerUnit, -local.Y * PixelsPerUnit}; }

// Into how many straight pieces it is cut: a circle is to look round, and lightning strays where two of them meet.
int PiecesOf(const Line& line) {
    constexpr int ofCircle = 48, perUnit = 3, fewest = 4, most = 24;
    if (line.Radius > 0) return ofCircle;
    if (line.Jitter <= 0) return 1;
    return std::clamp(int((line.To - Point()).Length() * perUnit), fewest, most);
}

// A number from -1 to 1 that looks drawn by chance, but is the same for the same place and moment: what is only seen
// must draw nothing from the chance that the battle goes by. The factors just have to be large and odd.
float Noise(size_t place, long moment) {
    float wild = std::sin(float(place) * 12.9898f + float(moment) * 78.233f) * 43758.5f;
    return (wild - std::floor(wild) - .5f) * 2;
}

// Where lightning is just now: off its course everywhere but at its ends.
std::vector<Point> Strayed(const std::vector<Point>& course, float by) {
    constexpr long framesEach = 3, moments = 1000;  // it keeps each shape for so long, and has so many
    long moment = Time::StepCount() / framesEach % moments;
    std::vector<Point> strayed = course;
    for (size_t i = 1; i + 1 < course.size(); i++) {
        Vec along = course[i + 1] - course[i - 1];
        strayed[i] = course[i] + Direction(Vec{-along.Y, along.X}) * (Noise(i, moment) * by);
    }
    return strayed;
}
}  // namespace

void DrawRibbon(std::span<const Point> points, Range width, const Gradient& gradient) {
    if (points.size() < 2) return;
    auto sideAt = [&](size_t i) {  // half across the band, square to its way there
        Vec way = points[std::min(i + 1, points.size() - 1)] - points[i ? i - 1 : 0];
        return Direction(Vec{-way.Y, way.X}) * (width.GetValueAt(float(i) / (points.size() - 1)) / 2);
    };
    Vec side = sideAt(0);
    for (size_t i = 1; i < points.size(); i++) {
        Vec next = sideAt(i);
        Color from = Lerp(gradient.Top, gradient.Bottom, float(i - 1) / (points.size() - 1));
        Color to = Lerp(gradient.Top, gradient.Bottom, float(i) / (points.size() - 1));
        Renderer::Vertex quad[] = {{points[i - 1] + side, {.5f, 0}, from},
                                   {points[i] + next, {.5f, 0}, to},
                                   {points[i] - next, {.5f, 1}, to},
                                   {points[i - 1] - side, {.5f, 1}, from}};
        Renderer::DrawPolygon(Band(), quad, gradient.Glow);
        side = next;
    }
}

std::vector<Point> Line::GetPoints() const {
    if (!Places.empty()) return Places;
    int pieces = PiecesOf(*this);
    std::vector<Point> course;
    for (int i = 0; i <= pieces; i++) {
        float part = float(i) / pieces;
        course.push_back(Point() + (Radius > 0 ? Direction::FromDegrees(360 * part) * Radius : (To - Point()) * part));
    }
    return course;
}

void Line::OnEnable() { since = GetClockFor(Owner()).Now; }

void Line::Draw(const Rect&, bool) {
    float left = Life > 0 ? 1 - float(GetClockFor(Owner()).Now - since) / Life : 1;
    if (left <= 0) return;
    std::vector<Point> places = GetPoints();
    if (Jitter > 0) places = Strayed(places, Jitter);
    for (Point& p : places) p = Pixels(p);
    float thick = WidthFactor * std::sqrt(left) * PixelsPerUnit;  // it is gone all of a sudden
    Range pixels{Width.From * thick, Width.To * thick};
    if (Glow)
        DrawRibbon(places, {pixels.From * 2.6f, pixels.To * 2.6f},
                   Gradient(Color.Bottom.WithAlpha(Color.Bottom.A * .6f), true));
    DrawRibbon(places, pixels, Glow ? Gradient(Color.Top, true) : Color);
}

void Trail::LateUpdate() {
    double now = GetClockFor(Owner()).Now;
    Point here = Owner().WorldPosition();
    if (places.empty() || SquaredDistance(places.front().Where, here) > .01f) places.push_front({now, here});
    while (!places.empty() && places.back().When + Time * SizeFactor < now) places.pop_back();
}

void Trail::Draw(const Rect&, bool) {
    std::vector<Point> line{{}};
    for (auto& mark : places) line.push_back(Pixels(Owner().ToLocal(mark.Where)));
    DrawRibbon(line, {Width.From * SizeFactor * PixelsPerUnit, Width.To * SizeFactor * PixelsPerUnit},
               {Color.Top, Color.Bottom, Glow});
}
