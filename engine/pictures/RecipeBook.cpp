// The recipes of all pictures. RecipeReader.cpp reads a recipe when the game needs its picture.
#include "engine/pictures/RecipeBook.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"

RecipeBook::RecipeBook(const std::string& folder) {
    for (auto& path : ListFiles(folder, ".txt"))
        for (auto& line : LoadMarkup(path, loadErrors)) {
            // An existing name is left alone, so the first definition stays.
            bool isNew = lines.try_emplace(line.Name, line).second;
            if (!isNew) loadErrors.push_back(line.MakeError(line.Name + " is defined twice"));
        }
    for (auto& error : loadErrors) LogError(error.ToText());
}

std::optional<PictureRecipe> RecipeBook::FindRecipe(std::string_view name) const {
    const auto line = lines.find(name);
    if (line == lines.end()) return std::nullopt;
    std::vector<FileError> errors;
    std::optional<PictureRecipe> recipe = ReadRecipe(line->second, lines, errors);
    // Runs on every call, even if a placeholder without a value makes the result nullopt.
    for (auto& error : errors) LogError(error.ToText());
    return recipe;
}

std::vector<FileError> RecipeBook::FindRecipeErrors() const {
    // Works on a copy, so that repeated calls do not pile up errors in the member.
    std::vector<FileError> errors = loadErrors;
    // Only the errors are kept; the recipe itself is dropped.
    for (auto& [name, line] : lines) ReadRecipe(line, lines, errors);
    return errors;
}
