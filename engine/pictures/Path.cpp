#include "engine/pictures/Path.h"

#include <charconv>

#include "engine/base/Split.h"

namespace {
constexpr int StepsPerOval = 48, StepsPerCurve = 8;
// Length of the control handles of a Bézier curve, as a fraction of the distance between two points. Four such curves
// form a circle.
constexpr float Handle = .38f;

struct Knot {
    Point Position;
    bool IsCorner = false;
};

// Returns an empty list if any part is not a number.
std::vector<float> ReadNumbers(std::string_view text) {
    std::vector<float> numbers;
    for (auto& word : Split(text, ';')) {
        const char* end = word.data() + word.size();
        auto read = std::from_chars(word.data(), end, numbers.emplace_back());
        if (read.ec != std::errc() || read.ptr != end) return {};
    }
    return numbers;
}

// Returns an empty list if any point is invalid.
std::vector<Knot> ReadKnots(std::string_view text) {
    std::vector<Knot> knots;
    for (auto& word : Split(text, ',')) {
        bool isCorner = word.ends_with('!');
        if (isCorner) word.pop_back();
        auto numbers = ReadNumbers(word);
        if (numbers.size() != 2) return {};
        knots.push_back({{numbers[0], numbers[1]}, isCorner});
    }
    return knots;
}

// Returns the direction of the curve at a knot as a unit vector, or zero at a corner.
Vec GetDirectionAt(const std::vector<Knot>& knots, size_t i) {
    size_t count = knots.size();
    Vec offset = knots[(i + 1) % count].Position - knots[(i + count - 1) % count].Position;
    return knots[i].IsCorner || offset.Length() == 0 ? Vec() : offset / offset.Length();
}

// Converts the first `segmentCount` segments between the knots to points on a curve.
std::vector<Point> ComputeCurve(const std::vector<Knot>& knots, size_t segmentCount) {
    std::vector<Point> points{knots[0].Position};
    for (size_t i = 0; i < segmentCount; i++) {
        size_t next = (i + 1) % knots.size();
        Vec offset = knots[next].Position - knots[i].Position;
        Vec startHandle = GetDirectionAt(knots, i) * (offset.Length() * Handle);
        Vec endHandle = offset - GetDirectionAt(knots, next) * (offset.Length() * Handle);
        int steps = knots[i].IsCorner && knots[next].IsCorner ? 1 : StepsPerCurve;
        for (int step = 1; step <= steps; step++) {
            float t = float(step) / steps, rest = 1 - t;
            points.push_back(knots[i].Position + startHandle * (3 * rest * rest * t) + endHandle * (3 * rest * t * t) +
                             offset * (t * t * t));
        }
    }
    return points;
}
}  // namespace

std::string ToText(const Path& path) { return path.Text; }

bool FromText(std::string_view text, OvalPath& result) {
    auto numbers = ReadNumbers(text);
    if (numbers.size() != 3 && numbers.size() != 4) return false;
    Point center{numbers[0], numbers[1]};
    Vec radii{numbers[2], numbers.back()};
    result = {{{}, std::string(text)}};
    for (int step = 0; step <= StepsPerOval; step++)
        result.Points.push_back(center +
                                Vec{1, 0}.Rotated(360.f * (step % StepsPerOval) / StepsPerOval).ScaledBy(radii));
    return true;
}

bool FromText(std::string_view text, ClosedPath& result) {
    auto knots = ReadKnots(text);
    if (knots.size() < 3) return false;
    result = {{ComputeCurve(knots, knots.size()), std::string(text)}};
    return true;
}

bool FromText(std::string_view text, OpenPath& result) {
    auto knots = ReadKnots(text);
    if (knots.size() < 2) return false;
    knots.front().IsCorner = knots.back().IsCorner = true;
    result = {{ComputeCurve(knots, knots.size() - 1), std::string(text)}};
    return true;
}

bool FromText(std::string_view text, AngularPath& result) {
    auto knots = ReadKnots(text);
    if (knots.size() < 3) return false;
    for (Knot& knot : knots) knot.IsCorner = true;
    result = {{ComputeCurve(knots, knots.size()), std::string(text)}};
    return true;
}
