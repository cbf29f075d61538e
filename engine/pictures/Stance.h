#pragma once

class Picture;

// How the limbs of a sketched figure stand.
enum class Stance { Rests, StepsLeft, StepsRight, Strikes };

// The same picture with its limbs turned; one that is no sketch stays as it is.
Picture GetPictureInStance(const Picture& picture, Stance stance);
