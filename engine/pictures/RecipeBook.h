#pragma once
#include <map>
#include <optional>

#include "engine/base/Markup.h"
#include "engine/pictures/Recipe.h"

// The recipes of a folder by their names. They are many and a battle needs few, so each is worked out when it is asked
// for.
class RecipeBook {
public:
    explicit RecipeBook(const std::string& folder);
    // Nothing if there is none of that name, or only a piece for others. What is wrong in it is logged and left out.
    std::optional<Recipe> Find(std::string_view name) const;
    // What is wrong in all of them.
    std::vector<FileError> GetErrors() const;

private:
    std::map<std::string, MarkupLine, std::less<>> lines;
    std::vector<FileError> unread;  // what could not even be taken in
};
