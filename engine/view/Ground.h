#pragma once
#include "engine/base/Shelf.h"
#include "engine/pictures/FrameStyle.h"
#include "engine/pictures/Picture.h"
#include "engine/screen/Visual.h"

// What a map stands on. It goes on for ever, never shows a seam and never repeats itself.
//
//     Meadow      base=#A9CF7E patch=#96C068 light=#BADB92
//       tuft      Ground/Tuft often=.5 tint=#7CA552
struct GroundTheme {
    struct Bit {
        Picture Pic;
        float Often = .2f;  // on how many of the fields, each one unit wide and high
        Color Tint;
        float Size = 1, Vary = .3f;  // and by how much that differs
        FIELDS(Often, Tint, Size, Vary)
    };
    std::string Name;
    Color Base, Patch, Light, Shade{.1f, .05f, .2f, .3f};  // the last at the borders of the screen
    FIELDS(Base, Patch, Light, Shade)
    std::vector<Bit> Bits;

    // Nothing if there is none of that name.
    static const GroundTheme* Find(std::string_view name);
    static const std::vector<Fault>& Faults();
};

// The part of the ground that its object covers. Tiles side by side show one ground.
class Ground : public Visual {
public:
    const GroundTheme* ground = nullptr;
    Vec Size{10.8f, 19.2f};  // in world units
    FIELDS(ground, Size)

    // Darkens the borders of the screen, over all that stands on this.
    void DrawShade() const;

    Vec Wants(float) override { return Size * 100; }
    void Draw(const Rect& area, bool grey) override;
};
