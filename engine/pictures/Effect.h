#pragma once
#include <vector>

#include "engine/base/AssetLibrary.h"
#include "engine/pictures/FrameStyle.h"
#include "engine/pictures/Picture.h"

// From one number to another: "2,5"; or always the same.
struct Range {
    Range(float both = 0) : From(both), To(both) {}
    Range(float from, float to) : From(from), To(to) {}
    float GetValueAt(float fraction) const { return Lerp(From, To, fraction); }
    float From, To;
};
bool FromText(std::string_view text, Range& result);
std::string ToText(const Range& range);

// One kind of particle of an effect. Lengths are in world units; a hundred pixels on the screen are one.
struct Emitter {
    Picture Pic = Picture::FindOrPlaceholder("Part/Spark");
    int Burst = 0;   // so many at once
    float Rate = 0;  // so many a second
    float Time = 0;  // how long they come at that rate; 0: until it is stopped
    float Delay = 0;
    Range Life{.5f};  // of each of them
    Range Speed{1};
    float Angle = 90;  // their middle way, against the clock from the right
    float Spread = 360;
    Range Around{0};        // how far from the middle they begin
    Range Size{.2f, 0};     // over their life
    Range Vary{.8f, 1.2f};  // each one's own part of that
    Gradient Color;         // over their life, from the first to the second
    float Gravity = 0;      // how fast they fall faster
    float Drag = 0;         // how fast they slow down
    Range Spin{0};          // degrees a second
    bool Along = false;     // they point where they fly
    bool Glow = false;
    bool Stay = true;     // they do not move with what they come from
    bool Tinted = false;  // multiplied with the main color of the picture Particles::ColorOf
    FIELDS(Pic, Burst, Rate, Time, Delay, Life, Speed, Angle, Spread, Around, Size, Vary, Color, Gravity, Drag, Spin,
           Along, Glow, Stay, Tinted)
};

// Bursts and streams of little pictures, written as lines:
//
//     Upgrade    pic=Star/on burst=20 speed=3,7 gravity=9 life=.5,.9
//       dust     rate=12 time=.4 size=.3,.8 color=#FFFFFF80,#FFFFFF00
struct Effect {
    std::string Name;
    std::vector<Emitter> Emitters;

    // Nothing if there is none of that name.
    static const Effect* Find(std::string_view name);
    // What is wrong in the files of effects.
    static const std::vector<FileError>& GetErrors();
};
