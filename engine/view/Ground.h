#pragma once
#include <variant>

#include "engine/base/AssetLibrary.h"
#include "engine/pictures/FrameStyle.h"
#include "engine/pictures/Picture.h"
#include "engine/screen/Visual.h"

// The appearance of the ground. It is generated for any position, so it is endless and has no visible repetition.
// Each theme is a line in assets/grounds.txt, which sets the fields of this class. The indented lines are its layers:
//
//     Meadow      base=#A9CF7E patch=#96C068 light=#BADB92
//       tuft      Ground/Tuft often=.5 tint=#7CA552                # a picture in half of all places
//       path      Band color=#E0D0A0 width=2 apart=18 bend=4       # winding paths
//     Pasture     Meadow light=#C8E0A0                             # copies Meadow and adds another layer
//       fern      Ground/Fern often=.3
struct GroundTheme {
    // Copies of a picture that are scattered over a grid, with at most one copy in each cell.
    struct Decoration {
        Picture Pic;
        float Often = .2f;  // average fraction of the cells that contain the picture
        Vec Field{1, 1};    // size of a cell in world units
        Color Tint;
        float Size = 1;
        float Vary = .3f;  // maximum random change of the size, as a fraction
        float Turn = 0;    // maximum random rotation in both directions, in degrees
        // Places the pictures regularly, like paving stones: each one in the center of its cell, without random
        // changes.
        bool Laid = false;
        FIELDS(Often, Field, Tint, Size, Vary, Turn, Laid)
    };
    // A set of parallel stripes, such as paths, streets or the markings of streets. To draw the markings of a curved
    // street, use the same values of `Apart`, `Bend` and `Across` for the street and for its markings.
    struct Band {
        ::Color Color;
        float Width = 2;
        float Apart = 16;     // distance between the centers of two stripes
        float Shift = 0;      // distance of the first stripe from the origin
        float Bend = 0;       // maximum distance of a curve from the straight line
        float Soft = .03f;    // width of the fading edges
        Vec Dash;             // lengths of a dash and of the gap after it; 0 = a continuous line
        bool Across = false;  // draws horizontal stripes instead of vertical ones
        FIELDS(Color, Width, Apart, Shift, Bend, Soft, Dash, Across)
    };
    std::string Name;
    Color Base, Patch, Light;          // main color, and the colors of dark and light spots
    Color Shade{.1f, .05f, .2f, .3f};  // color of the ground far away from lights; alpha is the intensity
    FIELDS(Base, Patch, Light, Shade)
    std::vector<std::variant<Decoration, Band>> Layers;  // layers from bottom to top

    // Returns nullptr if there is no theme with this name.
    static const GroundTheme* Find(std::string_view name);
    static const std::vector<FileError>& GetLoadErrors();
};

// Draws the ground in a rectangle around its object. Neighboring rectangles with the same theme form a continuous
// ground.
class Ground : public Visual {
public:
    const GroundTheme* ground = nullptr;
    Vec Size{10.8f, 19.2f};  // size in world units
    FIELDS(ground, Size)

    Vec GetPreferredSize(float) override { return Size * PixelsPerUnit; }
    void Draw(const Rect& area, bool isGrey) override;
};
