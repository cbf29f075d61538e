#pragma once
#include "engine/pictures/PictureRecipe.h"

// Replaces the recipe of a standing picture with the recipe for its shadow (see ShadowShape.h). `renderedPicture` has
// `zoom` pixels per pixel of the picture. Does nothing if the picture has no opaque pixels.
void ReplaceWithShadow(PictureRecipe& recipe, const Bitmap& renderedPicture, float zoom);
