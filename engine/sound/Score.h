#pragma once
#include "engine/base/Markup.h"
#include "engine/sound/Tone.h"

// The notes of a sound, read from a recipe. The recipe of a simple sound is one tone: a wave, a pitch (in hertz or as a
// note such as A4), and a length in seconds. Each indented line adds another tone. Tone.h explains the arguments, such
// as `duty`. Example:
//
//     coin    square 988 .32 duty=.25 hop=.07,1.335
//
// A tune repeats forever. It has several voices, which play at the same time, and several parts, which are played one
// after another. Below each voice, there is one line for each part, with the notes that this voice plays. Example:
//
//     menu    tune bpm=96 order=ABA            # plays part A, part B, then part A again
//       bass  triangle vol=.5
//         A   'C2 . G2 . | A1 - C3+E3 D3'      # "|" separates bars, "." holds the previous note, "-" is a rest
//         B   'F2 . C2 . | G2 . . .'
//       drum  sine 105 .2
//         A   'x - x -'                        # "x" plays the pitch and the length in the line of the voice
//
// All notes of a bar have the same length. No note is held across bars, so a bar cannot start with ".". If a part has
// fewer bars in one voice than in another, the voice with fewer bars repeats them. A voice without a line for a part is
// silent during this part.
//
// `like=menu` copies the recipe `menu`. The line then contains only the arguments, voices and parts that differ:
//
//     night   like=menu bpm=80 key=-2
//       bass  sine
//
// These arguments apply to the whole sound:
//
//     loud=.5          half the usual volume; without it, all sounds are about equally loud
//     key=3            transposes a tune by 3 semitones
//     sharp=CF         raises each C and F of a tune by a semitone, except those with # or b
//     key=tune         transposes an effect, written in C major, to the key of the current tune
//     pitches=0,-2,1   renders the effect three times, transposed by these semitones, and plays the results in turn
struct Score {
    struct Note {
        size_t Voice;         // index in `Voices`
        double StartTime;     // seconds from the start
        float Pitch, Length;  // hertz, seconds
    };
    std::vector<Tone> Voices;
    std::vector<Note> Notes;
    double LoopLength = 0;  // length of a tune in seconds; 0 for an effect
    float Loudness = 1;
    bool IsInKeyOfTune = false;
    std::vector<int> Transpositions = {0};  // semitones; never empty

    bool IsLoopingTune() const { return LoopLength > 0; }
    // Parses a recipe. Adds an error for each invalid value.
    static Score ParseRecipe(const MarkupLine& recipe, std::vector<FileError>& errors);
    Samples Render(int transposeSemitones = 0) const;
    // Returns the root of the major chord that fits the notes best, in semitones from C, between -5 and 6.
    int EstimateKeyInSemitones() const;
};

// Returns a copy of `baseRecipe` with the changes in `changes`. This is how `night like=menu bpm=80` creates a
// variation of the recipe `menu`.
MarkupLine MakeRecipeVariation(MarkupLine baseRecipe, const MarkupLine& changes);
