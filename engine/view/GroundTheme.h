#pragma once
#include <variant>

#include "engine/base/AssetLibrary.h"
#include "engine/pictures/Picture.h"
#include "engine/view/GroundShape.h"

// The appearance of the ground. It is generated for any position, so it is endless and has no visible repetition.
// Each theme is a line in assets/grounds.txt, which sets the fields of this class. The indented lines are its layers:
//
//     Meadow      base=#A9CF7E patch=#96C068 light=#BADB92
//       tuft      Ground/Tuft often=.5 tint=#7CA552                # a picture in half of all places
//       path      Surface color=#E0D0A0 edge=#A08050 width=2 bend=4 depth=.1   # winding paths below the grass
//       slabs     Paving color=#D0D0D0 edge=#808080 share=.2       # patches of paving stones
//       lines     Band color=#FFFFFF width=.2 apart=18             # painted lines
//       stones    Cluster large=Ground/Boulder small=Ground/Pebble # groups of stones
//       yard      Surface color=#D0B080 around=3 paths=2           # trodden earth around large objects, and paths
//     Pasture     Meadow light=#C8E0A0                             # copies Meadow and adds another layer
//       fern      Ground/Fern often=.3
struct GroundTheme {
    // Copies of a picture that are scattered over a grid, with at most one copy in each cell.
    struct Decoration {
        Picture Pic;
        float Frequency = .2f;  // average fraction of the cells that contain the picture
        Vec CellSize{1, 1};     // in world units
        Color Tint;
        float Size = 1;
        float SizeVariation = .3f;  // maximum random change of the size, as a fraction
        float MaxRotation = 0;      // maximum random rotation in both directions, in degrees
        // Places the pictures regularly, like paving stones: each one in the center of its cell, without random
        // changes.
        bool IsRegular = false;
        Vec Shift;                     // moves all pictures of a regular layer
        bool IsOnlyOnSurface = false;  // only on the surface or paving below, for example on water
        // Looks for a place in the cell where the whole picture lies on even ground, without objects.
        bool IsOnFreeGround = false;
        // Color of the water in the picture of a pond; only for pictures on free ground. Transparent = no water.
        Color LiquidColor{0, 0, 0, 0};
        FIELDS(StoredAs("Often") = Frequency, StoredAs("Field") = CellSize, Tint, Size,
               StoredAs("Vary") = SizeVariation, StoredAs("Turn") = MaxRotation, StoredAs("Laid") = IsRegular, Shift,
               StoredAs("Inside") = IsOnlyOnSurface, StoredAs("Free") = IsOnFreeGround,
               StoredAs("Liquid") = LiquidColor)
    };
    // Groups of one large, two medium and several small pictures with a common shadow. At most one in each cell.
    struct Cluster {
        Picture Large, Medium, Small;
        Color LargeTint, MediumTint, SmallTint;
        float Frequency = .6f;  // average fraction of the cells that contain a group
        Vec CellSize{8, 7};     // in world units
        float Size = 1;
        int Count = 3;                 // number of small pictures
        bool IsBesideObjects = false;  // on both sides of large objects instead of in a grid
        FIELDS(Large, Medium, Small, LargeTint, MediumTint, SmallTint, StoredAs("Often") = Frequency,
               StoredAs("Field") = CellSize, Size, Count, StoredAs("Beside") = IsBesideObjects)
    };
    // A set of parallel stripes with straight edges, such as the markings of streets. To draw the markings of a curved
    // street, use the same values of `Spacing`, `Bend` and `IsHorizontal` for the street and for its markings.
    struct Band {
        ::Color Color;
        float Width = 2;
        float Spacing = 16;         // distance between the centers of two stripes
        float Shift = 0;            // distance of the first stripe from the origin
        float Bend = 0;             // maximum distance of a curve from the straight line
        float FadeWidth = .03f;     // width of the fading edges
        Vec DashAndGap;             // lengths of a dash and of the gap after it; 0 = a continuous line
        bool IsHorizontal = false;  // horizontal stripes instead of vertical ones
        FIELDS(Color, Width, StoredAs("Apart") = Spacing, Shift, Bend, StoredAs("Soft") = FadeWidth,
               StoredAs("Dash") = DashAndGap, StoredAs("Across") = IsHorizontal)
    };
    // Another material with a visible edge, such as a path, a lawn or water.
    struct Surface : GroundShape {
        ::Color Color;
        ::Color Edge{0, 0, 0, 0};   // color of the step at the edge
        ::Color Light{0, 0, 0, 0};  // color of the thin line where light falls on the edge
        // Height of the step at the edge in world units. The surface lies lower than the ground around it, or higher
        // if the value is negative.
        float StepDown = .1f;
        float FadeWidth = 0;  // width of the transparent transition inside of the edge, such as in a glow; up to .9
        Picture Fringe;       // a plant or stone along the edge; optional
        ::Color FringeTint;
        float FringeFrequency = .5f;  // how much of the edge has a fringe
        float FringeSize = 1;
        bool IsLiquid = false;  // whether this is water or another liquid; see FindLiquidAt()
        FIELDS_AFTER(GroundShape, Color, Edge, Light, StoredAs("Depth") = StepDown, StoredAs("Soft") = FadeWidth,
                     Fringe, StoredAs("Tint") = FringeTint, StoredAs("Often") = FringeFrequency,
                     StoredAs("Size") = FringeSize, StoredAs("Liquid") = IsLiquid)
    };
    // Stones, bricks, planks or plates. Each has its own shade and a dark lower edge.
    struct Paving : GroundShape {
        ::Color Color;
        ::Color Edge{0, 0, 0, 0};
        Vec StoneSize{1.6f, 1};            // in world units
        float Gap = .05f;                  // distance between two stones
        float RowShift = .5f;              // how far each second row is moved, as a fraction of a stone
        float BrightnessVariation = .05f;  // maximum random change of the brightness
        float Frequency = 1;               // average fraction of the stones that are drawn
        float CornerCut = .1f;             // size of the cut corners in world units
        bool ShiftsColumns = false;        // columns instead of rows are moved
        FIELDS_AFTER(GroundShape, Color, Edge, StoredAs("Stone") = StoneSize, Gap, StoredAs("Bond") = RowShift,
                     StoredAs("Vary") = BrightnessVariation, StoredAs("Often") = Frequency,
                     StoredAs("Round") = CornerCut, StoredAs("Upright") = ShiftsColumns)
    };
    using Layer = std::variant<Decoration, Cluster, Band, Surface, Paving>;

    std::string Name;
    Color Base, Patch, Light;          // main color, and the colors of dark and light patches
    Color Shade{.1f, .05f, .2f, .3f};  // color of the ground far away from lights; alpha is the intensity
    bool IsLiquid = false;             // whether the ground below all layers is a liquid, such as the sea
    FIELDS(Base, Patch, Light, Shade, StoredAs("Liquid") = IsLiquid)
    std::vector<Layer> Layers;  // layers from bottom to top

    // Returns nullptr if there is no theme with this name.
    static const GroundTheme* Find(std::string_view name);
    static const std::vector<FileError>& GetLoadErrors();
};
