#pragma once
#include <span>
#include <vector>

#include "engine/base/Geometry.h"

struct SDL_Vertex;

// Without a graphics card SDL copies a picture that stands upright in one colour, however large it is. Of all else it
// draws triangles, and miscounts inside of those that are large or reach far beyond the screen: it may even crash.

// Whether such a polygon is copied, if its triangles share their corners.
bool IsCopied(std::span<const SDL_Vertex> polygon);
// Cuts what lies inside of `seen`, in real pixels, into triangles that are small enough. Each has three corners of its
// own; the polygon must have no dents.
std::vector<SDL_Vertex> CutForSoftware(std::vector<SDL_Vertex> polygon, const Rect& seen);
