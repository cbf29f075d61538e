// Reads outlines of drawn shapes from texts such as "20;80,50;10!,80;80", and converts them to points. The outlines
// are round, except at corners.
#include "engine/pictures/Path.h"

#include <charconv>

#include "engine/base/Split.h"

namespace {
constexpr int PointsPerOval = 48, PointsPerCurve = 8;
// Length of the control handles of a Bézier curve, as a fraction of the distance between two points. Four such curves
// form a circle.
constexpr float HandleLength = .38f;

struct Knot {
    Point Position;
    bool IsCorner = false;
};

// Reads numbers that are separated by semicolons. Returns an empty list if any part is not a number.
std::vector<float> ReadNumbers(std::string_view text) {
    std::vector<float> numbers;
    for (auto& word : Split(text, ';')) {
        const char* wordEnd = word.data() + word.size();
        float number = 0;
        auto [numberEnd, error] = std::from_chars(word.data(), wordEnd, number);
        bool isNumber = error == std::errc() && numberEnd == wordEnd;
        if (!isNumber) return {};
        numbers.push_back(number);
    }
    return numbers;
}

// Reads points such as "20;80,50;10!", where "!" marks a corner. Returns an empty list if any point is invalid.
std::vector<Knot> ReadKnots(std::string_view text) {
    std::vector<Knot> knots;
    for (auto& word : Split(text, ',')) {
        bool isCorner = word.ends_with('!');
        if (isCorner) word.pop_back();
        std::vector<float> coordinates = ReadNumbers(word);
        if (coordinates.size() != 2) return {};
        Point position{coordinates[0], coordinates[1]};
        knots.push_back({position, isCorner});
    }
    return knots;
}

// Returns the direction of the curve at a knot as a unit vector, or zero at a corner.
Vec GetDirectionAt(const std::vector<Knot>& knots, size_t index) {
    const Knot& previous = knots[(index + knots.size() - 1) % knots.size()];
    const Knot& next = knots[(index + 1) % knots.size()];
    Vec offset = next.Position - previous.Position;
    if (knots[index].IsCorner || offset.Length() == 0) return Vec();
    return offset / offset.Length();
}

// A cubic Bézier curve. All vectors are relative to its start.
struct BezierCurve {
    Point Start;
    Vec StartHandle, EndHandle, End;

    // Returns the point at the fraction `t` of the curve.
    Point GetPointAt(float t) const {
        float rest = 1 - t;
        return Start + StartHandle * (3 * rest * rest * t) + EndHandle * (3 * rest * t * t) + End * (t * t * t);
    }
};

BezierCurve CreateCurveBetween(const std::vector<Knot>& knots, size_t start, size_t end) {
    Vec offset = knots[end].Position - knots[start].Position;
    float handleLength = offset.Length() * HandleLength;
    return {.Start = knots[start].Position,
            .StartHandle = GetDirectionAt(knots, start) * handleLength,
            .EndHandle = offset - GetDirectionAt(knots, end) * handleLength,
            .End = offset};
}

// Returns points on the curve through the knots. An open curve has one segment less than it has knots.
std::vector<Point> ComputePoints(const std::vector<Knot>& knots, size_t segmentCount) {
    std::vector<Point> points{knots[0].Position};
    for (size_t start = 0; start < segmentCount; start++) {
        size_t end = (start + 1) % knots.size();
        const BezierCurve curve = CreateCurveBetween(knots, start, end);
        bool isStraight = knots[start].IsCorner && knots[end].IsCorner;
        int pointCount = isStraight ? 1 : PointsPerCurve;
        for (int i = 1; i <= pointCount; i++) points.push_back(curve.GetPointAt(float(i) / pointCount));
    }
    return points;
}

// Stores a path through these knots. Returns false if there are too few of them, for example because the text is
// invalid.
bool SetPath(std::string_view text, const std::vector<Knot>& knots, bool isClosed, Path& result) {
    const size_t minKnotCount = isClosed ? 3 : 2;
    if (knots.size() < minKnotCount) return false;
    result.Text = text;
    result.Points = ComputePoints(knots, /*segmentCount=*/isClosed ? knots.size() : knots.size() - 1);
    return true;
}
}  // namespace

std::string ToText(const Path& path) { return path.Text; }

bool FromText(std::string_view text, OvalPath& result) {
    const std::vector<float> numbers = ReadNumbers(text);
    if (numbers.size() != 3 && numbers.size() != 4) return false;
    Point center{numbers[0], numbers[1]};
    float horizontalRadius = numbers[2], verticalRadius = numbers.back();  // a circle has only one number for both
    result.Text = text;
    result.Points.clear();
    for (int i = 0; i <= PointsPerOval; i++) {
        float angle = 360.f * (i % PointsPerOval) / PointsPerOval;  // the last point equals the first one
        Vec direction = Vec{1, 0}.Rotated(angle);
        result.Points.push_back(center + direction.ScaledBy({horizontalRadius, verticalRadius}));
    }
    return true;
}

bool FromText(std::string_view text, ClosedPath& result) {
    return SetPath(text, ReadKnots(text), /*isClosed=*/true, result);
}

bool FromText(std::string_view text, AngularPath& result) {
    std::vector<Knot> knots = ReadKnots(text);
    for (Knot& knot : knots) knot.IsCorner = true;
    return SetPath(text, knots, /*isClosed=*/true, result);
}

bool FromText(std::string_view text, OpenPath& result) {
    std::vector<Knot> knots = ReadKnots(text);
    if (knots.empty()) return false;
    knots.front().IsCorner = true;  // the curve does not continue beyond its ends
    knots.back().IsCorner = true;
    return SetPath(text, knots, /*isClosed=*/false, result);
}
