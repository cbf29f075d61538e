#include "engine/pictures/Bitmap.h"

#include <algorithm>
#include <cmath>

Pixel ToPixel(const Color& color) { return Pixel{color.R * color.A, color.G * color.A, color.B * color.A, color.A}; }

static constexpr float MinVisibleAlpha = .02f;  // pixels with a lower alpha count as empty

void Bitmap::DrawBitmap(const Bitmap& bitmap, int x, int y) {
    for (int row = std::max(0, -y); row < std::min(bitmap.H, H - y); row++)
        for (int column = std::max(0, -x); column < std::min(bitmap.W, W - x); column++) {
            Pixel over = bitmap.At(column, row);
            Pixel& under = At(x + column, y + row);
            under = over + under * (1 - over.a);
        }
}

namespace {
// The source pixels that contribute to one target pixel, with their weights.
struct SourceRange {
    int First = 0;
    std::vector<float> Weights;
};

std::vector<SourceRange> ComputeLanczosWeights(int sourceSize, int targetSize) {
    constexpr float pi = 3.14159265f, lobes = 3;
    auto sinc = [](float distance) { return distance == 0 ? 1 : std::sin(pi * distance) / (pi * distance); };
    // When shrinking, each target pixel averages more source pixels.
    float step = float(sourceSize) / targetSize, filterScale = std::max(1.f, step);
    std::vector<SourceRange> ranges(targetSize);
    for (int target = 0; target < targetSize; target++) {
        float center = (target + .5f) * step - .5f, sum = 0;
        int first = std::max(0, int(std::ceil(center - lobes * filterScale)));
        int last = std::min(sourceSize - 1, int(std::floor(center + lobes * filterScale)));
        ranges[target].First = first;
        for (int source = first; source <= last; source++) {
            float distance = (source - center) / filterScale;
            ranges[target].Weights.push_back(sinc(distance) * sinc(distance / lobes));
            sum += ranges[target].Weights.back();
        }
        for (float& weight : ranges[target].Weights) weight /= sum;
    }
    return ranges;
}

// Computes a distance transform along one row or column of pixels, in linear time. Each pixel starts with an owner and
// its squared distance. The function finds the owner with the smallest total distance for each pixel.
//
// The distance from position i to position k is `startDistance[k] + (i - k)^2`, which is a parabola over i. The code
// collects the parabolas that form the lower envelope, and the position from which each of them is the lowest.
void FindNearestOwners(float* distances, int* owners, int count, int stride) {
    constexpr float outside = 1e9f;  // a position beyond both ends of the line
    std::vector<float> startDistance(count), lowestFrom(count + 1);
    std::vector<int> envelope(count), startOwner(count);
    for (int i = 0; i < count; i++) {
        startDistance[i] = distances[i * stride];
        startOwner[i] = owners[i * stride];
    }
    auto getIntersection = [&](int a, int b) {
        return (startDistance[b] + b * b - startDistance[a] - a * a) / (2.f * (b - a));
    };
    int last = 0;  // index of the last parabola in the envelope
    lowestFrom[0] = -outside;
    lowestFrom[1] = outside;
    for (int i = 1; i < count; i++) {
        float from = getIntersection(envelope[last], i);
        while (from <= lowestFrom[last]) {  // the last parabola is no longer part of the envelope
            last--;
            from = getIntersection(envelope[last], i);
        }
        last++;
        envelope[last] = i;
        lowestFrom[last] = from;
        lowestFrom[last + 1] = outside;
    }
    for (int i = 0, current = 0; i < count; i++) {
        while (lowestFrom[current + 1] < i) current++;
        int nearest = envelope[current];
        float offset = i - nearest;
        distances[i * stride] = offset * offset + startDistance[nearest];
        owners[i * stride] = startOwner[nearest];
    }
}
}  // namespace

Bitmap Bitmap::MakeScaledCopy(int width, int height) const {
    Bitmap stretched(width, H), scaled(width, height);
    auto columns = ComputeLanczosWeights(W, width), rows = ComputeLanczosWeights(H, height);
    for (int y = 0; y < H; y++)
        for (int x = 0; x < width; x++) {
            Pixel sum = 0;
            const Pixel* source = &At(columns[x].First, y);
            for (float weight : columns[x].Weights) sum += *source++ * weight;
            stretched.At(x, y) = sum;
        }
    for (int y = 0; y < height; y++) {
        for (size_t i = 0; i < rows[y].Weights.size(); i++)
            for (int x = 0; x < width; x++)
                scaled.At(x, y) += stretched.At(x, rows[y].First + int(i)) * rows[y].Weights[i];
        for (int x = 0; x < width; x++) {  // the filter can exceed the valid range
            Pixel& pixel = scaled.At(x, y);
            pixel.a = std::clamp(pixel.a, 0.f, 1.f);
            for (int channel = 0; channel < 3; channel++)
                pixel[channel] = std::clamp(pixel[channel], 0.f, float(pixel.a));
        }
    }
    return scaled;
}

Bitmap Bitmap::MakeHalfSizeCopy() const {
    Bitmap out((W + 1) / 2, (H + 1) / 2);
    for (int y = 0; y < H; y++)
        for (int x = 0; x < W; x++) out.At(x / 2, y / 2) += At(x, y) * .25f;
    return out;
}

Bitmap Bitmap::MakeTrimmedCopy(Vec* offset) const {
    int left = W, right = 0, top = H, bottom = 0;
    for (int y = 0; y < H; y++)
        for (int x = 0; x < W; x++)
            if (At(x, y).a > MinVisibleAlpha) {
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = std::max(bottom, y + 1);
            }
    if (left >= right) return Bitmap(1, 1);
    if (offset) *offset += Vec{float(left), float(top)};
    Bitmap trimmed(right - left, bottom - top);
    trimmed.DrawBitmap(*this, -left, -top);
    return trimmed;
}

Bitmap Bitmap::ExtractLargestPiece() const {
    std::vector<bool> isVisited(Pixels.size());
    std::vector<int> largest;
    for (int start = 0; start < int(Pixels.size()); start++) {
        std::vector<int> piece;
        auto visit = [&](int index) {
            if (isVisited[index] || Pixels[index].a <= MinVisibleAlpha) return;
            isVisited[index] = true;
            piece.push_back(index);
        };
        visit(start);
        for (size_t i = 0; i < piece.size(); i++) {
            int index = piece[i], x = index % W, y = index / W;
            if (x > 0) visit(index - 1);
            if (x + 1 < W) visit(index + 1);
            if (y > 0) visit(index - W);
            if (y + 1 < H) visit(index + W);
        }
        if (piece.size() > largest.size()) largest = std::move(piece);
    }
    Bitmap result(W, H);
    for (int index : largest) result.Pixels[index] = Pixels[index];
    return result;
}

Bitmap Bitmap::MakePaddedCopy(int margin) const {
    Bitmap out(W + 2 * margin, H + 2 * margin);
    out.DrawBitmap(*this, margin, margin);
    return out;
}

Bitmap Bitmap::MakeSilhouette(Pixel color) const {
    Bitmap out(W, H);
    for (size_t i = 0; i < Pixels.size(); i++) out.Pixels[i] = color * Pixels[i].a;
    return out;
}

std::vector<float> Bitmap::ComputeDistanceField() const {
    std::vector<float> distances(Pixels.size());
    std::vector<int> owners(Pixels.size());
    constexpr float maxOwnerTransparency = .85f;
    constexpr float unreachable = 1e8f;  // more than the squared width of any bitmap
    for (size_t i = 0; i < Pixels.size(); i++) {
        float transparency = 1 - Pixels[i].a;  // prefers the more opaque of two equally distant owners
        // Ignore pixels with a low alpha, which are artifacts of scaling.
        distances[i] = transparency < maxOwnerTransparency ? transparency * transparency : unreachable;
        owners[i] = int(i);
    }
    for (int x = 0; x < W; x++) FindNearestOwners(distances.data() + x, owners.data() + x, H, W);
    for (int y = 0; y < H; y++)
        FindNearestOwners(distances.data() + size_t(y) * W, owners.data() + size_t(y) * W, W, 1);
    for (int i = 0; i < int(Pixels.size()); i++) {
        Vec offset{float(i % W - owners[i] % W), float(i / W - owners[i] / W)};
        // A half transparent pixel moves the border by half a pixel.
        distances[i] = offset.Length() + .5f - Pixels[owners[i]].a;
    }
    // Smooth the distances, because slanted borders are slightly uneven.
    std::vector<float> smooth = distances;
    for (int stride : {1, W, 1, W}) {
        for (size_t i = stride; i + stride < distances.size(); i++)
            smooth[i] = (distances[i - stride] + distances[i] * 2 + distances[i + stride]) / 4;
        distances.swap(smooth);
    }
    return distances;
}

Bitmap Bitmap::MakeBlurredCopy(float radius) const {
    constexpr float largeRadius = 16;  // pixels; a stronger blur leaves no details, so half the resolution is enough
    if (radius > largeRadius) return MakeHalfSizeCopy().MakeBlurredCopy(radius / 2).MakeScaledCopy(W, H);
    int reach = int(std::ceil(radius));
    std::vector<float> weights(2 * reach + 1);
    float sum = 0, sigma = std::max(.3f, radius / 2);
    for (int offset = -reach; offset <= reach; offset++) {
        weights[offset + reach] = std::exp(-offset * offset / (2 * sigma * sigma));
        sum += weights[offset + reach];
    }
    Bitmap blurredRows(W, H), blurred(W, H);
    for (int offset = -reach; offset <= reach; offset++) {
        float weight = weights[offset + reach] / sum;
        for (int y = 0; y < H; y++)
            for (int x = std::max(0, -offset); x < std::min(W, W - offset); x++)
                blurredRows.At(x, y) += At(x + offset, y) * weight;
    }
    for (int offset = -reach; offset <= reach; offset++) {
        float weight = weights[offset + reach] / sum;
        for (int y = std::max(0, -offset); y < std::min(H, H - offset); y++)
            for (int x = 0; x < W; x++) blurred.At(x, y) += blurredRows.At(x, y + offset) * weight;
    }
    return blurred;
}

std::vector<uint8_t> Bitmap::ToRgbaBytes(bool keepPremultipliedAlpha) const {
    std::vector<uint8_t> bytes(Pixels.size() * 4);
    uint8_t* nextByte = bytes.data();
    for (Pixel pixel : Pixels) {
        if (!keepPremultipliedAlpha && pixel.a > 0) pixel.rgb /= pixel.a;
        for (int channel = 0; channel < 4; channel++)
            *nextByte++ = uint8_t(std::clamp(float(pixel[channel]), 0.f, 1.f) * 255 + .5f);
    }
    return bytes;
}
