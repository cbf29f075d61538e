#pragma once

class Picture;

// The position of a sketched figure's limbs.
enum class Stance { Rests, StepsLeft, StepsRight, Strikes };

// Returns the picture with its limbs in this position. Pictures that are not sketches do not change.
Picture GetPictureInStance(const Picture& picture, Stance stance);
