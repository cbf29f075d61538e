#pragma once
#include <map>
#include <optional>

#include "engine/base/Markup.h"
#include "engine/pictures/PictureRecipe.h"

using LinesByName = std::map<std::string, MarkupLine, std::less<>>;

// Reads a recipe with its layers. `lines` are all lines of the recipe book, because a recipe can use others as its
// base. Adds an error for each invalid part, and ignores this part. Returns nullopt if a placeholder has no value, so
// that the recipe is not a picture but only a base for other recipes.
std::optional<PictureRecipe> ReadRecipe(const MarkupLine& line, const LinesByName& lines,
                                        std::vector<FileError>& errors);
