#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/Geometry.h"

// Red, green, blue and alpha from 0 to 1. The colors are premultiplied by alpha, which prevents dark borders.
using Pixel = float __attribute__((ext_vector_type(4)));
Pixel ToPixel(const Color& color);
// Returns the color of `background` with `foreground` drawn over it.
inline Pixel Blend(Pixel foreground, Pixel background) { return foreground + background * (1 - foreground.a); }

// Whether the colors of an image are multiplied by their alpha.
enum class AlphaFormat { Premultiplied, Straight };

// A rectangle of pixels, without the column `Right` and the row `Bottom`.
struct PixelArea {
    int Left, Top, Right, Bottom;
    bool IsEmpty() const { return Left >= Right || Top >= Bottom; }
    int GetWidth() const { return Right - Left; }
    int GetHeight() const { return Bottom - Top; }
};

struct TrimmedBitmap;

// An image in main memory. Renderer::AddToAtlas() copies it to a texture for drawing.
struct Bitmap {
    Bitmap() = default;
    Bitmap(int width, int height) : W(width), H(height), Pixels(size_t(width) * height) {}

    int W = 0, H = 0;
    std::vector<Pixel> Pixels;

    Pixel& At(int x, int y) { return Pixels[size_t(y) * W + x]; }
    const Pixel& At(int x, int y) const { return Pixels[size_t(y) * W + x]; }

    // Draws `bitmap` over this bitmap. The upper left corner of `bitmap` is at (x, y). Parts outside of this bitmap are
    // cut off.
    void DrawBitmap(const Bitmap& bitmap, int x, int y);
    // Returns a copy that is scaled to this size with a Lanczos filter.
    Bitmap MakeScaledCopy(int width, int height) const;
    // Returns a copy of half the size.
    Bitmap MakeHalfSizeCopy() const;
    // Returns a copy without the empty rows and columns at the borders, and its position in this bitmap.
    TrimmedBitmap MakeTrimmedCopy() const;
    // Returns a copy that contains only the largest group of connected pixels.
    Bitmap ExtractLargestPiece() const;
    // Returns a copy with an empty border of `margin` pixels.
    Bitmap MakePaddedCopy(int margin) const;
    // Returns a copy in which all pixels have this color and their previous alpha.
    Bitmap MakeSilhouette(Pixel color) const;
    // Returns the distance of each pixel to the nearest opaque area, in pixels.
    std::vector<float> ComputeDistanceField() const;
    // Returns a copy with a Gaussian blur.
    Bitmap MakeBlurredCopy(float radius) const;
    // Returns the pixels in RGBA format, with 4 bytes each.
    std::vector<uint8_t> ToRgbaBytes(AlphaFormat format) const;
};

struct TrimmedBitmap {
    ::Bitmap Bitmap;
    Vec Offset;  // position of the trimmed bitmap's upper left corner in the original bitmap, in pixels
};
