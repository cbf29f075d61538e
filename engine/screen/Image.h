#pragma once
#include "engine/pictures/FrameStyle.h"
#include "engine/pictures/Picture.h"
#include "engine/screen/Visual.h"

// The direction in which an image is filled if its `Amount` is below 1.
ENUM(Filling, Right, Up, Round)

// Draws a frame, a picture, or a picture inside a frame.
//
//     imgIcon    pic=Icon/Coin size=72x72        # a picture keeps its proportions
//     btn        fill=#8CEB5A,#3DB53A r=28       # a frame fills its box
//     progress   fill=#FFE05A r=20 amount=.6     # a bar that fills 60 % of its box
class Image : public Visual, public FrameStyle {
public:
    Picture Pic;
    Color Tint;
    Color Flash{1, 1, 1, 0};  // drawn over the picture; alpha is the intensity
    bool Grey = false;
    float Amount = 1;  // visible fraction, from 0 to 1
    Filling Way = Filling::Right;
    bool Stretch = false;  // fills the box instead of keeping the proportions
    FIELDS_AFTER(FrameStyle, Pic, Tint, Flash, Grey, Amount, Way, Stretch)

    // Returns false and keeps the current picture if there is no picture with this name.
    bool SetPicture(std::string_view pictureName);

    Vec GetPreferredSize(float availableWidth) override;
    void Draw(const Rect& area, bool isGrey) override;
    bool BlocksTouches() const override { return IsVisible(); }

private:
    Rect GetFilledArea(const Rect& area, float fraction) const;
    void DrawBackgroundFrame(const Rect& area, bool isGrey) const;
    Rect GetPictureArea(const Rect& availableArea) const;
    void DrawPicture(const Rect& area, float visibleFraction, bool isGrey) const;
};
