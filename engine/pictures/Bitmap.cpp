#include "engine/pictures/Bitmap.h"

#include <algorithm>
#include <cmath>
#include <numeric>

Pixel ToPixel(const Color& color) { return Pixel{color.R * color.A, color.G * color.A, color.B * color.A, color.A}; }

static bool IsVisible(Pixel pixel) {
    constexpr float minVisibleAlpha = .02f;
    return pixel.a > minVisibleAlpha;
}

void Bitmap::DrawBitmap(const Bitmap& bitmap, int x, int y) {
    for (int row = std::max(0, -y); row < std::min(bitmap.H, H - y); row++)
        for (int column = std::max(0, -x); column < std::min(bitmap.W, W - x); column++) {
            Pixel& pixel = At(x + column, y + row);
            pixel = Blend(bitmap.At(column, row), pixel);
        }
}

namespace {
void DivideBySum(std::vector<float>& weights) {
    float sum = std::accumulate(weights.begin(), weights.end(), 0.f);
    for (float& weight : weights) weight /= sum;
}

// The source pixels that contribute to one target pixel. The sum of their weights is 1.
struct WeightedPixels {
    int FirstIndex = 0;
    std::vector<float> Weights;
};

constexpr float LanczosRadius = 3;

float GetLanczosWeight(float distance) {
    constexpr float pi = 3.14159265f;
    auto sinc = [](float x) { return x == 0 ? 1 : std::sin(pi * x) / (pi * x); };
    return sinc(distance) * sinc(distance / LanczosRadius);
}

// Returns the source pixels around the position `center`, weighted by their distance.
WeightedPixels WeightPixelsAround(float center, float filterScale, int sourceSize) {
    float filterRadius = LanczosRadius * filterScale;
    int first = std::max(0, int(std::ceil(center - filterRadius)));
    int last = std::min(sourceSize - 1, int(std::floor(center + filterRadius)));
    std::vector<float> weights;
    for (int source = first; source <= last; source++)
        weights.push_back(GetLanczosWeight((source - center) / filterScale));
    DivideBySum(weights);
    return {first, std::move(weights)};
}

// Returns the source pixels for each pixel of a row or column that is scaled from `sourceSize` to `targetSize`.
std::vector<WeightedPixels> ComputeLanczosWeights(int sourceSize, int targetSize) {
    float sourcePixelsPerTargetPixel = float(sourceSize) / targetSize;
    float filterScale = std::max(1.f, sourcePixelsPerTargetPixel);  // a smaller copy averages more source pixels
    std::vector<WeightedPixels> sourcePixels;
    for (int target = 0; target < targetSize; target++) {
        float center = (target + .5f) * sourcePixelsPerTargetPixel - .5f;
        sourcePixels.push_back(WeightPixelsAround(center, filterScale, sourceSize));
    }
    return sourcePixels;
}

Bitmap ScaleHorizontally(const Bitmap& source, int targetWidth) {
    Bitmap scaled(targetWidth, source.H);
    std::vector<WeightedPixels> columns = ComputeLanczosWeights(source.W, targetWidth);
    for (int y = 0; y < source.H; y++)
        for (int x = 0; x < targetWidth; x++) {
            const auto& [firstSourceX, weights] = columns[x];
            int sourceX = firstSourceX;
            Pixel weightedSum = 0;
            for (float weight : weights) {
                weightedSum += source.At(sourceX, y) * weight;
                sourceX++;
            }
            scaled.At(x, y) = weightedSum;
        }
    return scaled;
}

Bitmap ScaleVertically(const Bitmap& source, int targetHeight) {
    Bitmap scaled(source.W, targetHeight);
    std::vector<WeightedPixels> rows = ComputeLanczosWeights(source.H, targetHeight);
    for (int y = 0; y < targetHeight; y++) {
        const auto& [firstSourceY, weights] = rows[y];
        int sourceY = firstSourceY;
        for (float weight : weights) {
            for (int x = 0; x < source.W; x++) scaled.At(x, y) += source.At(x, sourceY) * weight;
            sourceY++;
        }
    }
    return scaled;
}

Pixel ClampToValidColor(Pixel pixel) {
    pixel.a = std::clamp(pixel.a, 0.f, 1.f);
    for (int channel = 0; channel < 3; channel++) pixel[channel] = std::clamp(pixel[channel], 0.f, float(pixel.a));
    return pixel;
}
}  // namespace

Bitmap Bitmap::MakeScaledCopy(int width, int height) const {
    Bitmap scaled = ScaleVertically(ScaleHorizontally(*this, width), height);
    for (Pixel& pixel : scaled.Pixels) pixel = ClampToValidColor(pixel);  // the filter can exceed the valid range
    return scaled;
}

Bitmap Bitmap::MakeHalfSizeCopy() const {
    Bitmap halfSizeCopy((W + 1) / 2, (H + 1) / 2);
    for (int y = 0; y < H; y++)
        for (int x = 0; x < W; x++) halfSizeCopy.At(x / 2, y / 2) += At(x, y) * .25f;
    return halfSizeCopy;
}

// Returns the smallest area that contains all visible pixels.
static PixelArea FindVisibleArea(const Bitmap& bitmap) {
    PixelArea area{.Left = bitmap.W, .Top = bitmap.H, .Right = 0, .Bottom = 0};
    for (int y = 0; y < bitmap.H; y++)
        for (int x = 0; x < bitmap.W; x++) {
            if (!IsVisible(bitmap.At(x, y))) continue;
            area.Left = std::min(area.Left, x);
            area.Top = std::min(area.Top, y);
            area.Right = std::max(area.Right, x + 1);
            area.Bottom = std::max(area.Bottom, y + 1);
        }
    return area;
}

TrimmedBitmap Bitmap::MakeTrimmedCopy() const {
    const PixelArea visibleArea = FindVisibleArea(*this);
    if (visibleArea.IsEmpty()) return {.Bitmap = Bitmap(1, 1)};
    Bitmap trimmedCopy(visibleArea.GetWidth(), visibleArea.GetHeight());
    trimmedCopy.DrawBitmap(*this, -visibleArea.Left, -visibleArea.Top);
    return {std::move(trimmedCopy), Vec{float(visibleArea.Left), float(visibleArea.Top)}};
}

// Returns the indexes of all visible pixels that are connected to the pixel `firstIndex`. Returns an empty list if this
// pixel is invisible or was visited before.
static std::vector<int> FindConnectedPixels(const Bitmap& bitmap, int firstIndex, std::vector<bool>& wasVisited) {
    std::vector<int> connectedPixels;
    auto addIfNewAndVisible = [&](int index) {
        if (wasVisited[index] || !IsVisible(bitmap.Pixels[index])) return;
        wasVisited[index] = true;
        connectedPixels.push_back(index);
    };
    addIfNewAndVisible(firstIndex);
    for (size_t i = 0; i < connectedPixels.size(); i++) {  // the list grows while its pixels are processed
        const int index = connectedPixels[i], x = index % bitmap.W, y = index / bitmap.W;
        if (x > 0) addIfNewAndVisible(index - 1);
        if (x + 1 < bitmap.W) addIfNewAndVisible(index + 1);
        if (y > 0) addIfNewAndVisible(index - bitmap.W);
        if (y + 1 < bitmap.H) addIfNewAndVisible(index + bitmap.W);
    }
    return connectedPixels;
}

Bitmap Bitmap::ExtractLargestPiece() const {
    std::vector<bool> wasVisited(Pixels.size());
    std::vector<int> largestPiece;
    for (int index = 0; index < int(Pixels.size()); index++) {
        std::vector<int> piece = FindConnectedPixels(*this, index, wasVisited);
        if (piece.size() > largestPiece.size()) largestPiece = std::move(piece);
    }
    Bitmap copyOfPiece(W, H);
    for (int index : largestPiece) copyOfPiece.Pixels[index] = Pixels[index];
    return copyOfPiece;
}

Bitmap Bitmap::MakePaddedCopy(int margin) const {
    Bitmap paddedCopy(W + 2 * margin, H + 2 * margin);
    paddedCopy.DrawBitmap(*this, margin, margin);
    return paddedCopy;
}

Bitmap Bitmap::MakeSilhouette(Pixel color) const {
    Bitmap silhouette(W, H);
    for (size_t i = 0; i < Pixels.size(); i++) silhouette.Pixels[i] = color * Pixels[i].a;
    return silhouette;
}

namespace {
// A pixel of the shape that could be the nearest shape pixel for a range of pixels in a row or column.
struct Candidate {
    int ShapePixel;                // index of the shape pixel in the bitmap
    int ClosestPosition;           // the position in the line that is closest to the shape pixel
    float MinSquaredDistance;      // from the closest position to the shape pixel
    float RangeStart = -INFINITY;  // the candidate is the nearest from here to the `RangeStart` of the next candidate

    float GetSquaredDistanceTo(int position) const {
        const float offset = position - ClosestPosition;
        return offset * offset + MinSquaredDistance;
    }
    // Returns the position in the row or column at which both candidates are equally near. After this position, this
    // candidate is nearer than `previous`.
    float GetRangeStartAfter(const Candidate& previous) const {
        return (MinSquaredDistance + ClosestPosition * ClosestPosition - previous.MinSquaredDistance -
                previous.ClosestPosition * previous.ClosestPosition) /
               (2.f * (ClosestPosition - previous.ClosestPosition));
    }
};

// A row or column of pixels in a distance transform. For each pixel, the line stores the nearest shape pixel that was
// found so far, and the squared distance to this shape pixel.
struct PixelLine {
    float* FirstSquaredDistance;
    int* FirstNearestShapePixel;
    int PixelCount;
    int Stride;  // distance between two neighboring pixels in both arrays

    Candidate GetCandidate(int position) const {
        return {.ShapePixel = FirstNearestShapePixel[position * Stride],
                .ClosestPosition = position,
                .MinSquaredDistance = FirstSquaredDistance[position * Stride]};
    }
    void SetNearest(int position, const Candidate& nearest) {
        FirstNearestShapePixel[position * Stride] = nearest.ShapePixel;
        FirstSquaredDistance[position * Stride] = nearest.GetSquaredDistanceTo(position);
    }
};

// Divides the line into ranges of pixels that have the same nearest shape pixel. Returns one candidate for each range,
// from the start to the end of the line.
std::vector<Candidate> FindNearestCandidates(const PixelLine& line) {
    std::vector<Candidate> nearestCandidates;
    nearestCandidates.reserve(line.PixelCount);
    nearestCandidates.push_back(line.GetCandidate(0));
    for (int position = 1; position < line.PixelCount; position++) {
        Candidate next = line.GetCandidate(position);
        auto leavesNoRangeFor = [&next](const Candidate& previous) {
            return next.GetRangeStartAfter(previous) <= previous.RangeStart;
        };
        while (leavesNoRangeFor(nearestCandidates.back())) nearestCandidates.pop_back();
        next.RangeStart = next.GetRangeStartAfter(nearestCandidates.back());
        nearestCandidates.push_back(next);
    }
    return nearestCandidates;
}

// Updates the nearest known shape pixel of each pixel in `line`. Checks all shape pixels that are already known for any
// pixel of the line. Takes linear time.
void UpdateNearestShapePixels(PixelLine line) {
    const std::vector<Candidate> candidates = FindNearestCandidates(line);
    size_t nearest = 0;  // index of the candidate whose range contains `position`
    for (int position = 0; position < line.PixelCount; position++) {
        while (nearest + 1 < candidates.size() && candidates[nearest + 1].RangeStart < position) nearest++;
        line.SetNearest(position, candidates[nearest]);
    }
}

// Finds the nearest shape pixel for each pixel of a bitmap. All pixels belong to the shape, except for almost
// transparent pixels.
class DistanceTransform {
public:
    explicit DistanceTransform(const Bitmap& bitmap)
        : width(bitmap.W), height(bitmap.H), nearestShapePixels(bitmap.Pixels.size()) {
        squaredDistances.reserve(bitmap.Pixels.size());
        for (Pixel pixel : bitmap.Pixels) squaredDistances.push_back(GetInitialSquaredDistance(pixel));
        // At first, each pixel stores its own index. The search replaces this index if the pixel is outside of the
        // shape.
        std::iota(nearestShapePixels.begin(), nearestShapePixels.end(), 0);
    }

    // For each pixel of the bitmap, returns the index of the nearest shape pixel.
    std::vector<int> FindNearestShapePixels() {
        for (int x = 0; x < width; x++) UpdateNearestShapePixels(GetColumn(x));
        for (int y = 0; y < height; y++) UpdateNearestShapePixels(GetRow(y));
        return std::move(nearestShapePixels);
    }

private:
    // Returns 0 for an opaque pixel and slightly more for a partly transparent pixel of the shape. Returns
    // `unreachable` for a pixel outside of the shape.
    static float GetInitialSquaredDistance(Pixel pixel) {
        constexpr float unreachable = 1e8f;      // more than the squared width of any bitmap
        constexpr float maxTransparency = .85f;  // more transparent pixels are artifacts of scaling
        const float transparency = 1 - pixel.a;
        const bool belongsToShape = transparency < maxTransparency;
        return belongsToShape ? transparency * transparency : unreachable;
    }

    PixelLine GetColumn(int x) {
        return {.FirstSquaredDistance = &squaredDistances[x],
                .FirstNearestShapePixel = &nearestShapePixels[x],
                .PixelCount = height,
                .Stride = width};
    }
    PixelLine GetRow(int y) {
        const size_t start = size_t(y) * width;
        return {.FirstSquaredDistance = &squaredDistances[start],
                .FirstNearestShapePixel = &nearestShapePixels[start],
                .PixelCount = width,
                .Stride = 1};
    }

    int width, height;
    std::vector<float> squaredDistances;
    std::vector<int> nearestShapePixels;
};

// Smooths the distances between the pixels of a bitmap and the border of its shape, because they are slightly uneven
// along slanted borders. The first and the last row keep their values.
void SmoothUnevenDistances(std::vector<float>& distances, int bitmapWidth) {
    std::vector<float> smoothed = distances;
    for (int neighborOffset : {1, bitmapWidth, 1, bitmapWidth}) {  // alternately horizontal and vertical
        for (size_t i = neighborOffset; i + neighborOffset < distances.size(); i++)
            smoothed[i] = (distances[i - neighborOffset] + distances[i] * 2 + distances[i + neighborOffset]) / 4;
        distances.swap(smoothed);
    }
}
}  // namespace

std::vector<float> Bitmap::ComputeDistanceField() const {
    const std::vector<int> nearestShapePixels = DistanceTransform(*this).FindNearestShapePixels();
    auto getPixelCenter = [this](int index) { return Point{index % W + .5f, index / W + .5f}; };
    std::vector<float> distances(Pixels.size());
    for (int i = 0; i < int(Pixels.size()); i++) {
        const int nearest = nearestShapePixels[i];
        const float distanceToCenter = Distance(getPixelCenter(i), getPixelCenter(nearest));
        const float distanceToFarSide = distanceToCenter + .5f;
        // The border of the shape crosses the nearest pixel. The alpha of this pixel is the fraction that is covered.
        const float coveredWidth = Pixels[nearest].a;
        distances[i] = distanceToFarSide - coveredWidth;
    }
    SmoothUnevenDistances(distances, W);
    return distances;
}

namespace {
// Returns the weights of the pixels from `-pixelRadius` to `pixelRadius`. The sum of the weights is 1.
std::vector<float> ComputeGaussianWeights(int pixelRadius, float standardDeviation) {
    std::vector<float> weights;
    for (int offset = -pixelRadius; offset <= pixelRadius; offset++)
        weights.push_back(std::exp(-offset * offset / (2 * standardDeviation * standardDeviation)));
    DivideBySum(weights);
    return weights;
}

struct PixelOffset {
    int X = 0, Y = 0;
};

// Adds to each pixel of `target` the pixel of `source` at the same position plus `offset`, multiplied by `weight`.
void AddWeightedNeighbors(Bitmap& target, const Bitmap& source, PixelOffset offset, float weight) {
    int startX = std::max(0, -offset.X), endX = std::min(source.W, source.W - offset.X);
    int startY = std::max(0, -offset.Y), endY = std::min(source.H, source.H - offset.Y);
    for (int y = startY; y < endY; y++)
        for (int x = startX; x < endX; x++) target.At(x, y) += source.At(x + offset.X, y + offset.Y) * weight;
}
}  // namespace

Bitmap Bitmap::MakeBlurredCopy(float radius) const {
    constexpr float largeRadius = 16;  // pixels; a stronger blur leaves no details, so half the resolution is enough
    if (radius > largeRadius) return MakeHalfSizeCopy().MakeBlurredCopy(radius / 2).MakeScaledCopy(W, H);

    int pixelRadius = int(std::ceil(radius));
    std::vector<float> weights = ComputeGaussianWeights(pixelRadius, std::max(.3f, radius / 2));
    Bitmap blurredRows(W, H), blurredCopy(W, H);
    for (int offset = -pixelRadius; offset <= pixelRadius; offset++)
        AddWeightedNeighbors(blurredRows, *this, {.X = offset}, weights[offset + pixelRadius]);
    for (int offset = -pixelRadius; offset <= pixelRadius; offset++)
        AddWeightedNeighbors(blurredCopy, blurredRows, {.Y = offset}, weights[offset + pixelRadius]);
    return blurredCopy;
}

static uint8_t ToByte(float fraction) { return uint8_t(std::clamp(fraction, 0.f, 1.f) * 255 + .5f); }

std::vector<uint8_t> Bitmap::ToRgbaBytes(AlphaFormat format) const {
    std::vector<uint8_t> bytes(Pixels.size() * 4);
    for (size_t i = 0; i < Pixels.size(); i++) {
        Pixel pixel = Pixels[i];
        if (format == AlphaFormat::Straight && pixel.a > 0) pixel.rgb /= pixel.a;
        for (int channel = 0; channel < 4; channel++) bytes[i * 4 + channel] = ToByte(pixel[channel]);
    }
    return bytes;
}
