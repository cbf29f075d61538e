/*
 * Decides whether a polygon is a plain upright rectangle, and cuts other polygons into small
 * triangles. CutForSoftware() slices the polygon into columns and each column into pieces, always
 * with TakeBefore(), which keeps the rest in its argument for the next slice. Positions, colors
 * and texture coordinates are interpolated together at each cut.
 */
#include "engine/pictures/Cutting.h"

#include <SDL2/SDL_render.h>

#include <algorithm>
#include <cstring>

namespace {
using Corners = std::vector<SDL_Vertex>;
using Axis = float SDL_FPoint::*;

SDL_Vertex Between(const SDL_Vertex& a, const SDL_Vertex& b, float t) {
    auto place = [t](SDL_FPoint from, SDL_FPoint to) {
        return SDL_FPoint{Lerp(from.x, to.x, t), Lerp(from.y, to.y, t)};
    };
    auto byte = [t](Uint8 from, Uint8 to) { return Uint8(Lerp(float(from), float(to), t) + .5f); };
    SDL_Color color{byte(a.color.r, b.color.r), byte(a.color.g, b.color.g), byte(a.color.b, b.color.b),
                    byte(a.color.a, b.color.a)};
    return {place(a.position, b.position), color, place(a.tex_coord, b.tex_coord)};
}

// Takes away what lies before a line across that axis, and returns it.
Corners TakeBefore(Corners& polygon, Axis axis, float line) {
    Corners before, behind;
    for (size_t i = 0; i < polygon.size(); i++) {
        const SDL_Vertex &corner = polygon[i], &next = polygon[(i + 1) % polygon.size()];
        float here = corner.position.*axis - line, there = next.position.*axis - line;
        // A corner exactly on the line belongs to both parts. The strict comparisons below then
        // add no second corner there.
        if (here <= 0) before.push_back(corner);
        if (here >= 0) behind.push_back(corner);
        bool crosses = (here < 0 && there > 0) || (here > 0 && there < 0);
        if (!crosses) continue;
        // The same way round for both neighbours of this side, so that no gap opens between them.
        SDL_Vertex cut =
            here < 0 ? Between(corner, next, here / (here - there)) : Between(next, corner, there / (there - here));
        // Interpolation can miss the line by a rounding error. The exact value makes both parts
        // meet and lets the next cut start from a clean border.
        cut.position.*axis = line;
        before.push_back(cut);
        behind.push_back(cut);
    }
    polygon = std::move(behind);
    return before;
}
}  // namespace

bool IsCopied(std::span<const SDL_Vertex> polygon) {
    if (polygon.size() != 4) return false;
    const SDL_Vertex &a = polygon[0], &b = polygon[1], &c = polygon[2], &d = polygon[3];
    // Corners must go around the rectangle, with `a` opposite `c`: `b` shares its x with `c` and
    // its y with `a`, and `d` the reverse. The comparison is exact, so even a slight rotation
    // fails.
    auto isUpright = [&](SDL_FPoint SDL_Vertex::*place) {
        const SDL_FPoint &from = a.*place, &to = c.*place;
        return (b.*place).x == to.x && (b.*place).y == from.y && (d.*place).x == from.x && (d.*place).y == to.y;
    };
    bool isMirrored = a.position.x > c.position.x || a.position.y > c.position.y;
    auto hasColorOfFirst = [&](const SDL_Vertex& v) { return std::memcmp(&v.color, &a.color, sizeof v.color) == 0; };
    return !isMirrored && isUpright(&SDL_Vertex::position) && isUpright(&SDL_Vertex::tex_coord) &&
           std::ranges::all_of(polygon, hasColorOfFirst);
}

std::vector<SDL_Vertex> CutForSoftware(std::vector<SDL_Vertex> polygon, const Rect& seen) {
    constexpr float largest = 256;  // pixels each way: from twice as much on, SDL's whole numbers overflow
    constexpr Axis across = &SDL_FPoint::x, down = &SDL_FPoint::y;
    Corners triangles;
    // The returned part left of `seen` is dropped.
    TakeBefore(polygon, across, seen.X);
    for (float x = seen.X; x < seen.Right() && !polygon.empty(); x += largest) {
        // For `seen` from 0 to 600, the columns end at 256, 512 and 600. What remains in `polygon`
        // after the last one lies outside and is ignored.
        Corners column = TakeBefore(polygon, across, std::min(x + largest, seen.Right()));
        TakeBefore(column, down, seen.Y);
        for (float y = seen.Y; y < seen.Bottom() && !column.empty(); y += largest) {
            Corners piece = TakeBefore(column, down, std::min(y + largest, seen.Bottom()));
            // A fan around the first corner covers the piece only because it has no dents. Four
            // corners give two triangles; a piece that merely touches a line has fewer than three
            // and gives none.
            for (size_t i = 2; i < piece.size(); i++)
                triangles.insert(triangles.end(), {piece[0], piece[i - 1], piece[i]});
        }
    }
    return triangles;
}
