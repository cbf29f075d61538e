#pragma once
#include "engine/pictures/RecipeReader.h"

// The picture recipes in a folder. Recipes are parsed on demand, because a battle needs only a few of them.
class RecipeBook {
public:
    explicit RecipeBook(const std::string& folder);
    // Returns nullopt if the recipe does not exist or contains placeholders without a value. Logs errors in the recipe
    // and ignores the invalid parts.
    std::optional<PictureRecipe> FindRecipe(std::string_view name) const;
    // Parses all recipes and returns their errors.
    std::vector<FileError> FindRecipeErrors() const;

private:
    LinesByName lines;
    std::vector<FileError> loadErrors;  // syntax errors and duplicate names
};
