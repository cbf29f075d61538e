#pragma once
#include "engine/pictures/Bitmap.h"
#include "engine/pictures/FrameStyle.h"
#include "engine/pictures/Path.h"
#include "engine/pictures/Stance.h"

// Describes how to draw a picture. The indented lines are layers on top of it:
//
//     figure          edge=5,#2A1C30                      # a base for other recipes
//     Enemy/3         figure "🧟" size=140
//     Enemy/3B        Enemy/3 hue=90 tint=#FFC0C0         # a copy with other colors
//     Icon/Coin       fill=#FFE873,#F5A51B r=.5 edge=7,#A35C08 inner=5 gloss=.3
//       star          "⭐" w=.55
//
// A recipe starts with the names of its base recipes. Its content is an emoji, letters, a polygon or a frame. Lengths
// are in pixels. Positions and sizes of layers are fractions of the parent's size.
//
// Words and values that start with $ are placeholders. A recipe whose placeholders do not all have a value is not a
// picture, only a base for other recipes.
//
//     dressed         $hat=Hat/None                       # the default value of $hat
//       coat          fill=$coat                          # $coat has no default value
//       hat           $hat
//     Enemy/7         dressed $coat=#FFFFFF $hat=Hat/Cook # a copy of `dressed` with these two values
//
// Layers also use the values of their parent. If a placeholder has several values, the value in the layer's own line
// has priority, then the value of the parent, then the default of a base recipe.
struct PictureRecipe : FrameStyle {
    std::string Sign;         // an emoji or letters
    std::vector<Vec> Points;  // polygon corners from -.5 to .5, such as 0;-.5,.5;.5,-.5;.5
    Vec Size{128, 128};       // size in reference pixels, 100 per world unit; ignored in layers
    float X = 0, Y = 0;       // offset from the parent's center
    float W = 0, H = 0;       // fractions of the parent's size; W=0 means the full width, H=0 the same as W
    float Turn = 0;           // degrees counterclockwise
    int Around = 1;           // number of copies of this layer, which are spread evenly around the parent's center
    float Hue = 0;            // hue rotation in degrees
    float Soft = 0;           // blur radius, as a fraction of the width
    float Dim = 0;            // how much to darken the lower part, from 0 to 1
    Color Tint;
    ::Edge Rim;  // a second outline around the edge
    // Mixed into all colors, and most of all into dark ones, so that outlines get soft. Alpha is the intensity. Ignored
    // in layers.
    Color Haze{1, 1, 1, 0};
    bool Lone = false;    // removes small separate parts of the emoji
    bool Flip = false;    // mirrored horizontally
    bool Inside = false;  // clips this layer to the border of the parent frame
    std::vector<PictureRecipe> Layers;

    // Line width of a sketch. If it is not 0, the layers of this recipe are shapes on a grid (see Sketch.h).
    float Sketch = 0;
    Color Outline{.16f, .1f, .19f};  // color of the lines in a sketch, which also take a little of each shape's color
    // The shape of a layer in a sketch, and how the shape is drawn.
    OvalPath Oval;
    ClosedPath Shape;
    AngularPath Corners;
    OpenPath Stroke;
    float Thick = 0;    // expands the shape on all sides
    bool Flat = false;  // draws the shape without outline and shading
    float Mirror = 0;   // x coordinate of the axis for an additional mirrored copy; 0 = none
    Vec Joint{50, 50};  // center of rotation and scaling
    float Step = 0;     // rotation in degrees during a step
    float Strike = 0;   // rotation in degrees during a strike
    float Raise = 0;    // rotation in degrees while the figure winds up for an attack
    FIELDS_AFTER(FrameStyle, Sign, Points, Size, X, Y, W, H, Turn, Around, Hue, Soft, Dim, Tint, Rim, Haze, Lone, Flip,
                 Inside, Sketch, Outline, Oval, Shape, Corners, Stroke, Thick, Flat, Mirror, Joint, Step, Strike, Raise)
    LimbPosition Limbs = LimbPosition::Rests;
    Color Tone{1, 1, 1, 0};    // replaces the hue of all colors if it is not transparent
    bool IsToneMixed = false;  // whether `Tone` is mixed into all colors instead
    float SizeFactor = 1;      // size of the finished picture, including its lines, as a factor for `Size`

    // Returns the size as fractions of the parent's size.
    Vec GetSizeRelativeToParent() const {
        float wide = W ? W : 1;
        return {wide, H ? H : wide};
    }
    // Returns how far shadows and rotated layers can extend beyond an area of this size, in pixels.
    float GetMaxOverhang(Vec areaSize) const;
    // Draws the recipe onto a bitmap. `zoom` is the number of bitmap pixels per reference pixel. `origin` is the
    // position of the coordinate origin in the bitmap.
    void Paint(Bitmap& target, const Rect& area, float zoom, Point origin) const;
};
