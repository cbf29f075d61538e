#pragma once
#include <vector>

#include "engine/base/AssetLibrary.h"
#include "engine/pictures/FrameStyle.h"
#include "engine/pictures/Picture.h"

// A range such as "2,5". A single number sets both ends.
struct Range {
    Range(float both = 0) : From(both), To(both) {}
    Range(float from, float to) : From(from), To(to) {}
    float Interpolate(float fraction) const { return Lerp(From, To, fraction); }
    float From, To;
};
bool FromText(std::string_view text, Range& result);
std::string ToText(const Range& range);

// A source of particles in an effect. Lengths are in world units of 100 pixels.
struct Emitter {
    Picture Pic = Picture::FindOrUsePlaceholder("Part/Spark");
    Picture Wet;     // replaces the picture on water and other liquids; optional
    int Burst = 0;   // number of particles at the start
    float Rate = 0;  // particles per second after the start
    float Time = 0;  // seconds for which particles are emitted; 0 = until the effect is stopped
    float Delay = 0;
    Range Life{.5f};  // seconds of life of each particle
    Range Speed{1};
    float Angle = 90;  // main direction in degrees; 0 = right, 90 = up
    float Spread = 360;
    Range Around{0};      // distance from the center at which particles appear
    Range Size{.2f, 0};   // size at the start and at the end of a particle's life
    float Arc = 0;        // degrees of an arc that is drawn instead of the picture; 360 = ring, 0 = picture
    Range Thick{.3f, 0};  // thickness of the arc at the start and at the end of a particle's life
    // If not transparent, the arc is a Slash. Its shades are the two colors of `Color`, and this one at the inner edge.
    ::Color Streaks{0, 0, 0, 0};
    Range Vary{.8f, 1.2f};  // random factor for the size of each particle
    Gradient Color;         // color at the start and at the end of a particle's life
    float Gravity = 0;      // downward acceleration
    float Drag = 0;         // slows particles down
    Range Spin{0};          // rotation speed in degrees per second
    bool Along = false;     // particles point in the direction of their movement
    bool Glow = false;
    bool Pop = false;     // particles reach their full size at once, and fade only at the end
    float Shrink = 0;     // seconds at the end of a particle's life in which the particle shrinks to nothing
    bool Even = false;    // a burst forms an even ring, which is drawn from the back to the front
    float Lean = 0;       // degrees by which the particles at the sides of such a ring tilt outwards
    bool Stay = true;     // particles do not follow the emitter's object
    bool Tinted = false;  // multiplied by the main color of the picture Particles::TintSource
    FIELDS(Pic, Wet, Burst, Rate, Time, Delay, Life, Speed, Angle, Spread, Around, Size, Arc, Thick, Streaks, Vary,
           Color, Gravity, Drag, Spin, Along, Glow, Pop, Shrink, Even, Lean, Stay, Tinted)
};

// A particle effect with one or several emitters. Its recipe has one line for each emitter:
//
//     Upgrade    pic=Star/on burst=20 speed=3,7 gravity=9 life=.5,.9
//       dust     rate=12 time=.4 size=.3,.8 color=#FFFFFF80,#FFFFFF00
struct Effect {
    std::string Name;
    std::vector<Emitter> Emitters;

    // Returns nullptr if the effect does not exist.
    static const Effect* Find(std::string_view name);
    // Returns the errors in all effect files.
    static const std::vector<FileError>& GetLoadErrors();
};
