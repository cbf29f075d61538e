#include "engine/pictures/Path.h"

#include <charconv>

#include "engine/base/Split.h"

namespace {
constexpr int StepsOfOval = 48, StepsOfBend = 8;
// Length of the control handles of a Bézier curve, as a fraction of the distance between two points. Four such curves
// form a circle.
constexpr float Handle = .38f;

struct Knot {
    Point At;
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
Vec HeadingAt(const std::vector<Knot>& knots, size_t i) {
    size_t count = knots.size();
    Vec way = knots[(i + 1) % count].At - knots[(i + count - 1) % count].At;
    return knots[i].IsCorner || way.Length() == 0 ? Vec() : way / way.Length();
}

// Converts the first `bends` segments between the knots to points on a curve.
std::vector<Point> Through(const std::vector<Knot>& knots, size_t bends) {
    std::vector<Point> points{knots[0].At};
    for (size_t i = 0; i < bends; i++) {
        size_t next = (i + 1) % knots.size();
        Vec way = knots[next].At - knots[i].At;
        Vec leaves = HeadingAt(knots, i) * (way.Length() * Handle);
        Vec arrives = way - HeadingAt(knots, next) * (way.Length() * Handle);
        int steps = knots[i].IsCorner && knots[next].IsCorner ? 1 : StepsOfBend;
        for (int step = 1; step <= steps; step++) {
            float t = float(step) / steps, rest = 1 - t;
            points.push_back(knots[i].At + leaves * (3 * rest * rest * t) + arrives * (3 * rest * t * t) +
                             way * (t * t * t));
        }
    }
    return points;
}
}  // namespace

std::string ToText(const Path& path) { return path.Text; }

bool FromText(std::string_view text, OvalPath& result) {
    auto numbers = ReadNumbers(text);
    if (numbers.size() != 3 && numbers.size() != 4) return false;
    Point middle{numbers[0], numbers[1]};
    Vec radii{numbers[2], numbers.back()};
    result = {{{}, std::string(text)}};
    for (int step = 0; step <= StepsOfOval; step++)
        result.Points.push_back(middle + Vec{1, 0}.Rotated(360.f * (step % StepsOfOval) / StepsOfOval).ScaledBy(radii));
    return true;
}

bool FromText(std::string_view text, ClosedPath& result) {
    auto knots = ReadKnots(text);
    if (knots.size() < 3) return false;
    result = {{Through(knots, knots.size()), std::string(text)}};
    return true;
}

bool FromText(std::string_view text, OpenPath& result) {
    auto knots = ReadKnots(text);
    if (knots.size() < 2) return false;
    knots.front().IsCorner = knots.back().IsCorner = true;
    result = {{Through(knots, knots.size() - 1), std::string(text)}};
    return true;
}

bool FromText(std::string_view text, AngularPath& result) {
    auto knots = ReadKnots(text);
    if (knots.size() < 3) return false;
    for (Knot& knot : knots) knot.IsCorner = true;
    result = {{Through(knots, knots.size()), std::string(text)}};
    return true;
}
