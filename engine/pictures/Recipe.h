#pragma once
#include "engine/pictures/Bitmap.h"
#include "engine/pictures/FrameStyle.h"
#include "engine/pictures/Path.h"
#include "engine/pictures/Stance.h"

// How a picture is made. Written as one line, with deeper lines for what lies on top of it:
//
//     figure          edge=5,#2A1C30                      # for others to start from
//     Enemy/3         figure "🧟" size=140
//     Enemy/3B        Enemy/3 hue=90 tint=#FFC0C0         # the same with other colours
//     Icon/Coin       fill=#FFE873,#F5A51B r=.5 edge=7,#A35C08 inner=5 gloss=.3
//       star          "⭐" w=.55
//
// First come the words it starts from, then what is to be seen: an emoji, letters, a polygon, or the rectangle of a
// frame. Lengths are in pixels of a picture of its `size`; places and sizes of layers in parts of what they lie on.
//
// A word or a value with a dollar is a blank, filled by the line itself, by one that starts from it or by one on which
// it lies. A line that leaves a blank open is only a piece for others, and no picture.
//
//     dressed         $hat=Hat/None
//       coat          fill=$coat
//       hat           $hat
//     Enemy/7         dressed $coat=#FFFFFF $hat=Hat/Cook
struct Recipe : FrameStyle {
    std::string Sign;         // "🧟" or "A"
    std::vector<Vec> Points;  // corners of a polygon, from -.5 to .5: points=0;-.5,.5;.5,-.5;.5
    Vec Size{128, 128};       // in reference pixels, 100 to a world unit; only the lowest layer has one
    float X = 0, Y = 0;       // from the middle of what it lies on
    float W = 0, H = 0;       // 0: as high as wide, and all there is
    float Turn = 0;           // degrees against the clock
    float Hue = 0;            // degrees around the colour circle
    float Soft = 0;           // over how much of its size it fades
    float Dim = 0;            // how much darker it is at its feet
    Color Tint;
    ::Edge Rim;           // a second line, outside the edge
    bool Lone = false;    // an emoji without the specks that it has around it
    bool Flip = false;    // seen in a mirror
    bool Inside = false;  // cut off at the border of the frame on which it lies
    std::vector<Recipe> Layers;

    // Above 0 its layers are shapes on a grid (Sketch.h), with lines of this width. What follows is for those layers.
    float Sketch = 0;
    OvalPath Oval;
    ClosedPath Shape;
    AngularPath Corners;
    OpenPath Stroke;
    float Thick = 0;    // by how much the shape is grown on all sides
    bool Flat = false;  // without line and shade
    float Mirror = 0;   // it is there twice, on both sides of this place across the grid
    Vec Joint{50, 50};  // around which it is turned and sized
    float Step = 0;     // by how many degrees it swings to and fro in a walk
    float Strike = 0;   // and turns in a blow
    FIELDS_AFTER(FrameStyle, Sign, Points, Size, X, Y, W, H, Turn, Hue, Soft, Dim, Tint, Rim, Lone, Flip, Inside,
                 Sketch, Oval, Shape, Corners, Stroke, Thick, Flat, Mirror, Joint, Step, Strike)
    Stance Stands = Stance::Rests;
    std::optional<Color> Ghost;  // only the lines around it are clear, and this fills them

    // How wide and high it is, in parts of what it lies on.
    Vec GetRelativeSize() const {
        float wide = W ? W : 1;
        return {wide, H ? H : wide};
    }
    // How far it reaches over the borders of its area, at most.
    float GetOverhang(Vec size) const;
    // Paints it on a bitmap, `zoom` pixels for each of its own.
    void Paint(Bitmap& target, const Rect& area, float zoom, Point origin) const;
};
