#pragma once

class Picture;

// The position of a figure's arms and legs.
enum class LimbPosition { Rests, StepsLeft, StepsRight, Strikes, WindsUp };

// Returns the picture with the arms and legs in this position. Only sketches (see Sketch.h) have movable limbs, so this
// function returns any other picture unchanged.
Picture GetPictureWithLimbPosition(const Picture& picture, LimbPosition limbPosition);

// Returns the picture with a thin dark rim instead of its own one. Returns a picture that is not a sketch unchanged.
Picture GetPictureWithDarkRim(const Picture& picture);
