#include "engine/pictures/Bitmap.h"

#include <algorithm>
#include <cmath>

Pixel ToPixel(const Color& color) { return Pixel{color.R * color.A, color.G * color.A, color.B * color.A, color.A}; }

static constexpr float unseen = .02f;  // pixels with a lower alpha count as empty

void Bitmap::Overlay(const Bitmap& bitmap, int x, int y) {
    for (int row = std::max(0, -y); row < std::min(bitmap.H, H - y); row++)
        for (int column = std::max(0, -x); column < std::min(bitmap.W, W - x); column++) {
            Pixel over = bitmap.At(column, row);
            Pixel& under = At(x + column, y + row);
            under = over + under * (1 - over.a);
        }
}

namespace {
// The source pixels that contribute to one target pixel, with their weights.
struct Tap {
    int First = 0;
    std::vector<float> Weights;
};

std::vector<Tap> SincTaps(int from, int to) {
    constexpr float pi = 3.14159265f, lobes = 3;
    auto sinc = [](float x) { return x == 0 ? 1 : std::sin(pi * x) / (pi * x); };
    float step = float(from) / to, wide = std::max(1.f, step);  // shrinking averages over more source pixels
    std::vector<Tap> taps(to);
    for (int i = 0; i < to; i++) {
        float center = (i + .5f) * step - .5f, sum = 0;
        int first = std::max(0, int(std::ceil(center - lobes * wide)));
        int last = std::min(from - 1, int(std::floor(center + lobes * wide)));
        taps[i].First = first;
        for (int k = first; k <= last; k++) {
            float x = (k - center) / wide;
            taps[i].Weights.push_back(sinc(x) * sinc(x / lobes));
            sum += taps[i].Weights.back();
        }
        for (float& w : taps[i].Weights) w /= sum;
    }
    return taps;
}

// One pass of a distance transform, in linear time. Each position on a line starts with a squared distance and an
// owner. The function finds the owner with the smallest total distance for each position.
// The distance from position i to position k is `start[k] + (i - k)^2`, which is a parabola over i. The code collects
// the parabolas that form the lower envelope, and the position from which each of them is the lowest.
void SpreadOwners(float* line, int* owners, int count, int stride) {
    constexpr float beyond = 1e9f;  // a position outside of the line
    std::vector<float> start(count), rulesFrom(count + 1);
    std::vector<int> lowest(count), owner(count);
    for (int i = 0; i < count; i++) {
        start[i] = line[i * stride];
        owner[i] = owners[i * stride];
    }
    auto meeting = [&](int a, int b) { return (start[b] + b * b - start[a] - a * a) / (2.f * (b - a)); };
    int last = 0;  // index of the last parabola in the envelope
    rulesFrom[0] = -beyond;
    rulesFrom[1] = beyond;
    for (int i = 1; i < count; i++) {
        float from = meeting(lowest[last], i);
        while (from <= rulesFrom[last]) {  // the last parabola is no longer part of the envelope
            last--;
            from = meeting(lowest[last], i);
        }
        last++;
        lowest[last] = i;
        rulesFrom[last] = from;
        rulesFrom[last + 1] = beyond;
    }
    for (int i = 0, ruler = 0; i < count; i++) {
        while (rulesFrom[ruler + 1] < i) ruler++;
        int nearest = lowest[ruler];
        float away = i - nearest;
        line[i * stride] = away * away + start[nearest];
        owners[i * stride] = owner[nearest];
    }
}
}  // namespace

Bitmap Bitmap::Scaled(int width, int height) const {
    Bitmap wide(width, H), out(width, height);
    auto columns = SincTaps(W, width), rows = SincTaps(H, height);
    for (int y = 0; y < H; y++)
        for (int x = 0; x < width; x++) {
            Pixel sum = 0;
            const Pixel* from = &At(columns[x].First, y);
            for (float weight : columns[x].Weights) sum += *from++ * weight;
            wide.At(x, y) = sum;
        }
    for (int y = 0; y < height; y++) {
        for (size_t k = 0; k < rows[y].Weights.size(); k++)
            for (int x = 0; x < width; x++) out.At(x, y) += wide.At(x, rows[y].First + int(k)) * rows[y].Weights[k];
        for (int x = 0; x < width; x++) {  // the filter can exceed the valid range
            Pixel& p = out.At(x, y);
            p.a = std::clamp(p.a, 0.f, 1.f);
            for (int c = 0; c < 3; c++) p[c] = std::clamp(p[c], 0.f, float(p.a));
        }
    }
    return out;
}

Bitmap Bitmap::Halved() const {
    Bitmap out((W + 1) / 2, (H + 1) / 2);
    for (int y = 0; y < H; y++)
        for (int x = 0; x < W; x++) out.At(x / 2, y / 2) += At(x, y) * .25f;
    return out;
}

Bitmap Bitmap::Trimmed(Vec* offset) const {
    int left = W, right = 0, top = H, bottom = 0;
    for (int y = 0; y < H; y++)
        for (int x = 0; x < W; x++)
            if (At(x, y).a > unseen) {
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = std::max(bottom, y + 1);
            }
    if (left >= right) return Bitmap(1, 1);
    if (offset) *offset += Vec{float(left), float(top)};
    Bitmap out(right - left, bottom - top);
    out.Overlay(*this, -left, -top);
    return out;
}

Bitmap Bitmap::LargestPiece() const {
    std::vector<bool> isTaken(Pixels.size());
    std::vector<int> largest;
    for (int start = 0; start < int(Pixels.size()); start++) {
        std::vector<int> piece;
        auto take = [&](int at) {
            if (isTaken[at] || Pixels[at].a <= unseen) return;
            isTaken[at] = true;
            piece.push_back(at);
        };
        take(start);
        for (size_t i = 0; i < piece.size(); i++) {
            int at = piece[i], x = at % W, y = at / W;
            if (x > 0) take(at - 1);
            if (x + 1 < W) take(at + 1);
            if (y > 0) take(at - W);
            if (y + 1 < H) take(at + W);
        }
        if (piece.size() > largest.size()) largest = std::move(piece);
    }
    Bitmap out(W, H);
    for (int at : largest) out.Pixels[at] = Pixels[at];
    return out;
}

Bitmap Bitmap::Padded(int margin) const {
    Bitmap out(W + 2 * margin, H + 2 * margin);
    out.Overlay(*this, margin, margin);
    return out;
}

Bitmap Bitmap::Silhouette(Pixel color) const {
    Bitmap out(W, H);
    for (size_t i = 0; i < Pixels.size(); i++) out.Pixels[i] = color * Pixels[i].a;
    return out;
}

std::vector<float> Bitmap::ComputeDistanceField() const {
    std::vector<float> away(Pixels.size());
    std::vector<int> owners(Pixels.size());
    constexpr float nowhere = 1e8f;  // more than the squared width of any bitmap
    for (size_t i = 0; i < Pixels.size(); i++) {
        float free = 1 - Pixels[i].a;                   // prefers the more opaque of two equally distant owners
        away[i] = free < .85f ? free * free : nowhere;  // lower alpha values are artifacts of scaling
        owners[i] = int(i);
    }
    for (int x = 0; x < W; x++) SpreadOwners(away.data() + x, owners.data() + x, H, W);
    for (int y = 0; y < H; y++) SpreadOwners(away.data() + size_t(y) * W, owners.data() + size_t(y) * W, W, 1);
    for (int i = 0; i < int(Pixels.size()); i++) {
        Vec way{float(i % W - owners[i] % W), float(i / W - owners[i] / W)};
        away[i] = way.Length() + .5f - Pixels[owners[i]].a;  // a half transparent pixel moves the border by half a pixel
    }
    // Smooth the result, because slanted borders are slightly uneven.
    std::vector<float> smooth = away;
    for (int stride : {1, W, 1, W}) {
        for (size_t i = stride; i + stride < away.size(); i++)
            smooth[i] = (away[i - stride] + away[i] * 2 + away[i + stride]) / 4;
        away.swap(smooth);
    }
    return away;
}

Bitmap Bitmap::Blurred(float radius) const {
    constexpr float wide = 16;  // a larger blur leaves no details, so half the resolution is enough
    if (radius > wide) return Halved().Blurred(radius / 2).Scaled(W, H);
    int reach = int(std::ceil(radius));
    std::vector<float> weights(2 * reach + 1);
    float sum = 0, sigma = std::max(.3f, radius / 2);
    for (int i = -reach; i <= reach; i++) {
        weights[i + reach] = std::exp(-i * i / (2 * sigma * sigma));
        sum += weights[i + reach];
    }
    Bitmap sideways(W, H), out(W, H);
    for (int i = -reach; i <= reach; i++) {
        float weight = weights[i + reach] / sum;
        for (int y = 0; y < H; y++)
            for (int x = std::max(0, -i); x < std::min(W, W - i); x++) sideways.At(x, y) += At(x + i, y) * weight;
    }
    for (int i = -reach; i <= reach; i++) {
        float weight = weights[i + reach] / sum;
        for (int y = std::max(0, -i); y < std::min(H, H - i); y++)
            for (int x = 0; x < W; x++) out.At(x, y) += sideways.At(x, y + i) * weight;
    }
    return out;
}

std::vector<uint8_t> Bitmap::ToBytes(bool premultiplied) const {
    std::vector<uint8_t> bytes(Pixels.size() * 4);
    uint8_t* to = bytes.data();
    for (Pixel p : Pixels) {
        if (!premultiplied && p.a > 0) p.rgb /= p.a;
        for (int c = 0; c < 4; c++) *to++ = uint8_t(std::clamp(float(p[c]), 0.f, 1.f) * 255 + .5f);
    }
    return bytes;
}
