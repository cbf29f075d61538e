#pragma once

class Picture;

// The position of a sketched figure's limbs.
enum class Stance { Rests, StepsLeft, StepsRight, Strikes };

// Returns the picture with its limbs in this position. Returns pictures that are not sketches unchanged.
Picture GetPictureInStance(const Picture& picture, Stance stance);
