#pragma once
#include "engine/base/Fields.h"
#include "engine/view/GroundObjects.h"

// Where a layer covers the ground: in parallel stripes, in random patches, around large objects, or everywhere. Stripes
// and areas around objects can be combined, such as a road that widens into yards. All lengths are world units. In
// assets/grounds.txt, the fields have the short names in StoredAs().
struct GroundShape {
    float Width = 0;            // width of each stripe; 0 = no stripes
    float Spacing = 16;         // distance between the centers of two stripes
    float Shift = 0;            // distance of the first stripe from the origin
    float Bend = 0;             // maximum distance of a curve from the straight line
    bool IsHorizontal = false;  // horizontal stripes instead of vertical ones
    float PatchShare = 0;       // fraction of the ground that patches cover; 0 = no patches
    float PatchSize = 5;        // typical size of a patch
    // Distance from the center of a large object to the edge of the area around it; 0 = no areas.
    float RadiusAroundObjects = 0;
    // Width of the trodden paths between neighboring large objects; 0 = no paths.
    float PathWidth = 0;
    // Radius of the dry ground that stripes and patches leave around small objects, such as a tree in a river. It is
    // larger for large objects; 0 = no islands. Stripes get wider there, so that a river flows around its islands.
    float IslandRadius = 0;
    // Length over which a stripe gets thinner before an island, instead of wider.
    float TaperLength = 0;
    bool HasRectangles = false;  // whether the areas around objects are rectangles instead of ovals
    float Roughness = 0;         // how far the edge differs from a smooth line
    int Seed = 0;                // layers with the same seed have the same patches
    FIELDS(Width, StoredAs("Apart") = Spacing, Shift, Bend, StoredAs("Across") = IsHorizontal,
           StoredAs("Share") = PatchShare, StoredAs("Patch") = PatchSize, StoredAs("Around") = RadiusAroundObjects,
           StoredAs("Paths") = PathWidth, StoredAs("Island") = IslandRadius, StoredAs("Taper") = TaperLength,
           StoredAs("Square") = HasRectangles, StoredAs("Rough") = Roughness, Seed)

    bool HasStripes() const { return Width > 0; }
    bool HasPatches() const { return PatchShare > 0 && !HasStripes(); }
    bool HasYards() const { return RadiusAroundObjects > 0; }  // areas around large objects
    bool HasRectangularYards() const { return HasYards() && HasRectangles; }
    bool HasPaths() const { return PathWidth > 0; }
    bool IsEverywhere() const { return !HasStripes() && !HasPatches() && !HasYards() && !HasPaths(); }
    // Returns only the stripes, patches and paths of this shape.
    GroundShape WithoutYards() const;
    // Returns the position of a stripe's center line across the stripes. `along` is the position along the stripe.
    float GetStripeCenter(int stripeIndex, float along) const;
    // Returns the distance from `position` to the center line of the nearest stripe.
    float GetDistanceFromStripe(Point position) const;
    // Returns the distance from `position` to the edge, in world units. It is negative outside of the shape. `objects`
    // are the objects on the ground around this position.
    float GetDepth(Point position, std::span<const GroundObject> objects = {}) const;
    // Returns the rectangle around a large object, if `HasRectangles` is true. Its borders are on a common grid, so
    // that the rectangles of neighboring objects form one area with straight borders.
    Rect GetRectangleAround(const GroundObject& object) const;
    static constexpr float RectangleGrid = 2;  // distance between two lines of this grid
};
