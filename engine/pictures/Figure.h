#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/AssetLibrary.h"
#include "engine/pictures/Picture.h"
#include "engine/pictures/Stance.h"

// How a figure holds itself for a moment. Lengths are in parts of its height.
struct Pose {
    Vec Offset;         // to the front and up
    float Turn = 0;     // degrees forwards
    Vec Stretch{1, 1};  // from the feet
    Stance Limbs = Stance::Rests;
    float Alpha = 1;
    Color Flash{1, 1, 1, 0};
};

// What a figure does: its length, what happens on the way, and how that looks.
//
//     Attack       .5 lunge attack@.24        # the event "attack" after .24 seconds
//     Attack_Big   Attack .8                  # the same, slower; events keep their share of the time
struct Move {
    struct Mark {
        float Time;
        std::string Event;
    };
    std::string Name;
    float Length = 1;
    std::vector<Mark> Marks;  // in the order of their times
    std::vector<void (*)(Pose&, float part)> Styles;

    Pose At(float seconds) const;
};

// What a puppet looks like and what it can do.
//
//     Zombie       Enemy/Zombie               # a picture
//       Skin_1     Enemy/ZombieRed            # another skin
//       Skill1     .9 cast attack@.5          # a move of its own, besides those that all can do
//     Bat          Enemy/Bat flies=.5
struct Figure {
    std::string Name;
    Picture Body;
    float Flies = 0;  // how high above its shadow, in parts of its height
    float Size = 1;
    float Shadow = .42f;  // its radius in parts of the figure's width
    FIELDS(Flies, Size, Shadow)

    std::map<std::string, Picture, std::less<>> Skins;
    std::map<std::string, Move, std::less<>> Moves;

    // Its own move of that name, or the common one; nothing if there is neither.
    const Move* FindMove(std::string_view name) const;

    // By its name, or by that of a picture, which then has no moves of its own; nothing if there is neither.
    static const Figure* Find(std::string_view name);
    // What is wrong in the files of figures and moves.
    static const std::vector<FileError>& GetErrors();
};
