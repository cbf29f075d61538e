#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/Geometry.h"

// Red, green, blue, alpha. The colours are already multiplied by alpha, so that soft rims never turn dark.
using Pixel = float __attribute__((ext_vector_type(4)));
Pixel ToPixel(const Color& color);

// A picture in main memory, where pictures are made. The screen shows what Draw::AddToAtlas made of it.
struct Bitmap {
    Bitmap() = default;
    Bitmap(int width, int height) : W(width), H(height), Pixels(size_t(width) * height) {}

    int W = 0, H = 0;
    std::vector<Pixel> Pixels;

    Pixel& At(int x, int y) { return Pixels[size_t(y) * W + x]; }
    const Pixel& At(int x, int y) const { return Pixels[size_t(y) * W + x]; }

    // Lays another one over this, its least corner at (x, y); what hangs over is cut off.
    void Overlay(const Bitmap& bitmap, int x, int y);
    // The same picture in other pixels, by windowed sinc.
    Bitmap Scaled(int width, int height) const;
    // Half as wide and high: for what is drawn much smaller than it was made.
    Bitmap Halved() const;
    // Without the empty rows and columns around what is to be seen; where it stood is added to `offset`.
    Bitmap Trimmed(Vec* offset = nullptr) const;
    // Its largest piece, without the specks around it.
    Bitmap LargestPiece() const;
    // More room on every side.
    Bitmap Padded(int margin) const;
    // Everything this covers in one colour.
    Bitmap Silhouette(Pixel color) const;
    // How many pixels each place lies outside of what is covered.
    std::vector<float> ComputeDistanceField() const;
    // This, as soft as if seen through `radius` pixels of fog.
    Bitmap Blurred(float radius) const;
    // Four bytes a pixel, as textures and files have them.
    std::vector<uint8_t> ToBytes(bool premultiplied) const;
};
