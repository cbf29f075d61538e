#pragma once
#include "engine/pictures/FrameStyle.h"
#include "engine/pictures/Picture.h"
#include "engine/screen/Visual.h"

// From where a half full thing is full.
ENUM(Filling, Right, Up, Round)

// A frame, a picture on it, or both.
//
//     imgIcon    pic=Icon/Coin size=72x72        # a picture keeps its proportions
//     btn        fill=#8CEB5A,#3DB53A r=28       # a frame is as big as its box
//     progress   fill=#FFE05A r=20 amount=.6     # more than half full
class Image : public Visual, public FrameStyle {
public:
    Picture Pic;
    Color Tint;
    Color Flash{1, 1, 1, 0};  // laid over the picture; its alpha says how much
    bool Grey = false;
    float Amount = 1;  // how much of it is seen
    Filling Way = Filling::Right;
    bool Stretch = false;  // the picture fills its box and loses its proportions
    FIELDS_AFTER(FrameStyle, Pic, Tint, Flash, Grey, Amount, Way, Stretch)

    // Shows that picture; if there is none of that name, the old one stays.
    bool SetPicture(std::string_view name);

    Vec GetPreferredSize(float availableWidth) override;
    void Draw(const Rect& area, bool isGrey) override;
    bool BlocksTouches() const override { return IsVisible(); }
};
