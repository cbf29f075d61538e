#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/AssetLibrary.h"
#include "engine/pictures/Picture.h"
#include "engine/pictures/Stance.h"

// The pose of a figure at one moment. Lengths are fractions of the figure's height.
struct Pose {
    Vec Offset;         // x = forward, y = up
    float Turn = 0;     // degrees forward
    Vec Stretch{1, 1};  // scale, relative to the feet
    LimbPosition Limbs = LimbPosition::Rests;
    float Alpha = 1;
    Color Flash{1, 1, 1, 0};
};

// An animation of a figure: its duration, its events and its animation styles.
//
//     Attack       .5 lunge attack@.24        # lasts .5 seconds, with the event "attack" after .24 seconds
//     Attack_Big   Attack .8                  # a slower copy; the time of each event is scaled too
struct FigureAnimation {
    struct TimedEvent {
        float Time;  // seconds since the start of the animation
        std::string Name;
    };
    std::string Name;
    float Length = 1;
    std::vector<TimedEvent> Events;  // sorted by time
    std::vector<void (*)(Pose&, float progress)> Styles;

    Pose GetPoseAt(float time) const;
};

// The pictures and animations of a character.
//
//     Zombie       Enemy/Zombie               # the default picture
//       Skin_1     Enemy/ZombieRed            # another skin
//       Skill1     .9 cast attack@.5          # an additional animation; moves.txt has the common ones
//     Bat          Enemy/Bat flies=.5
struct Figure {
    std::string Name;
    Picture Body;
    float Flies = 0;  // height above its shadow, as a fraction of its own height
    float Size = 1;
    float Shadow = .42f;  // radius of the shadow, as a fraction of the figure's width
    FIELDS(Flies, Size, Shadow)

    std::map<std::string, Picture, std::less<>> Skins;
    std::map<std::string, FigureAnimation, std::less<>> Animations;

    // Returns the figure's own animation with this name, or the common animation with this name. Returns nullptr if
    // neither exists.
    const FigureAnimation* FindAnimation(std::string_view name) const;

    // Returns the figure with this name, or creates one from the picture with this name. Returns nullptr if neither
    // exists.
    static const Figure* Find(std::string_view name);
    // Returns the errors in all files of figures and animations.
    static const std::vector<FileError>& GetLoadErrors();
};
