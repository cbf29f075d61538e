#pragma once
#include <variant>

#include "engine/base/AssetLibrary.h"
#include "engine/pictures/FrameStyle.h"
#include "engine/pictures/Picture.h"
#include "engine/screen/Visual.h"

// What a map stands on. It goes on for ever, never shows a seam and never repeats itself.
//
//     Meadow      base=#A9CF7E patch=#96C068 light=#BADB92
//       tuft      Ground/Tuft often=.5 tint=#7CA552
//       path      Band color=#E0D0A0 width=2 apart=18 bend=4
//     Pasture     Meadow light=#C8E0A0         # the same with more on it
//       fern      Ground/Fern often=.3
struct GroundTheme {
    // A picture that lies about.
    struct Bit {
        Picture Pic;
        float Often = .2f;  // on how many of the fields
        Vec Field{1, 1};    // how wide and high each is, in world units
        Color Tint;
        float Size = 1, Vary = .3f;  // and by how much that differs
        float Turn = 0;              // by so many degrees at most, either way
        bool Laid = false;           // by somebody's hand: in the middle of its field, all alike, and not in clumps
        FIELDS(Often, Field, Tint, Size, Vary, Turn, Laid)
    };
    // Stripes of colour that lead up and down for ever: paths, streets, their kerbs and lines. Bands that are equally
    // far apart wind alike, so a narrow one can lie on a wide one.
    struct Band {
        ::Color Color;
        float Width = 2;
        float Apart = 16;     // from one stripe to the next
        float Shift = 0;      // of the first one from the middle of the world
        float Bend = 0;       // how far they wind to either side
        float Soft = .03f;    // over what width their borders fade
        Vec Dash;             // how long a dash is, and the gap after it; none if not given
        bool Across = false;  // they lead left and right instead
        FIELDS(Color, Width, Apart, Shift, Bend, Soft, Dash, Across)
    };
    std::string Name;
    Color Base, Patch, Light;
    Color Shade{.1f, .05f, .2f, .3f};  // covers the ground far away from lights; alpha = how strongly
    FIELDS(Base, Patch, Light, Shade)
    std::vector<std::variant<Bit, Band>> Layers;  // the lowest first

    // Nothing if there is none of that name.
    static const GroundTheme* Find(std::string_view name);
    static const std::vector<FileError>& GetErrors();
};

// The part of the ground that its object covers. Tiles side by side show one ground.
class Ground : public Visual {
public:
    const GroundTheme* ground = nullptr;
    Vec Size{10.8f, 19.2f};  // in world units
    FIELDS(ground, Size)

    Vec GetPreferredSize(float) override { return Size * PixelsPerUnit; }
    void Draw(const Rect& area, bool isGrey) override;
};
