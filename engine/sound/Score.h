#pragma once
#include "engine/base/Markup.h"
#include "engine/sound/Tone.h"

// What is to be played: tones at their times. It is read from a recipe. A tone is a wave, a pitch and a length; deeper
// lines are tones that sound with it:
//
//     coin    square 988 .32 duty=.25 hop=.07,1.335
//
// A tune has voices, tones without a pitch, and each voice its parts:
//
//     menu    tune bpm=96 order=ABA            # the parts as they follow each other, without end
//       bass  triangle vol=.5 low=900
//         A   'C2 . G2 . | A1 - C3+E3 x'       # notes share their bar; "." goes on, "-" is silent, "x" is as it is
//
// A variation names only what is different: its own arguments, voices and parts take the place of those that have the
// same name. `key=3` plays all notes three half tones higher,
// `sharp=CF` each plain C and F one half tone:
//
//     night   like=menu bpm=80 key=-2
//       bass  sine
//
// A part that is shorter in one voice begins again there. All sounds come out about equally loud; `loud=.5` behind the
// name halves one. A sound with `key=tune` is a fanfare: written in C major, and played in the key of the tune under
// it.
struct Score {
    struct Note {
        size_t Voice;
        double At;
        float Pitch, Length;
    };
    std::vector<Tone> Voices;
    std::vector<Note> Notes;
    double Loop = 0;  // seconds until a tune begins again; 0 for a sound that ends
    float Loud = 1;
    bool IsFanfare = false;

    // What is wrong with the recipe goes to `faults`.
    static Score Read(const MarkupLine& recipe, std::vector<Fault>& faults);
    // So many half tones higher.
    Samples Play(int higher = 0) const;
    // How many half tones above C, or below, the major chord lies that its notes dwell on most.
    int Key() const;
};

// A recipe with all that its variation changes.
MarkupLine Varied(MarkupLine recipe, const MarkupLine& variation);
