// Reads a picture recipe from its line in a recipe book. PictureRecipe.h explains the format. For example, these lines
// define the picture `Enemy/7` with one layer, which is a copy of the recipe `Chef`:
//
//     dressed     $hat=None
//       top       $hat
//     Enemy/7     dressed $hat=Chef
//
// Each layer is read in two steps:
//
//   1. GetPlaceholderValues() finds the value of each placeholder. Here, `$hat` is `Chef`, and `None` only its default.
//   2. ApplyLine() applies the words of the line from left to right. For a base recipe such as `dressed`, it applies
//      all words of this recipe, and adds its layers.
#include "engine/pictures/RecipeReader.h"

#include <algorithm>
#include <ranges>

#include "engine/base/MarkupFields.h"
#include "engine/pictures/PlaceholderValues.h"

namespace {
class RecipeReader {
public:
    RecipeReader(const LinesByName& lines, std::vector<FileError>& errors) : lines(lines), errors(errors) {}

    // `depth` is the number of base recipes around this layer.
    PictureRecipe ReadLayer(const MarkupLine& line, const PlaceholderValues& parentValues = {}, int depth = 0) {
        PictureRecipe layer;
        ApplyLine(line, GetPlaceholderValues(line, parentValues, depth), depth, layer);
        return layer;
    }

    // Whether all placeholders of the layers had a value.
    bool IsComplete() const { return isComplete; }

private:
    static constexpr int MaxDepth = 16;  // recipes could refer to each other in a circle

    const MarkupLine* FindBaseRecipe(const MarkupWord& word) const {
        if (word.Kind != MarkupWord::Plain) return nullptr;
        const auto line = lines.find(word.Text);
        return line == lines.end() ? nullptr : &line->second;
    }

    // Returns the base recipes of a line, each one followed by its own base recipes. Starts with the last word, which
    // has priority. Does not include a recipe that a placeholder selects, such as `$hat`: its name is not known yet.
    std::vector<const MarkupLine*> FindAllBaseRecipes(const MarkupLine& line, int depth) const {
        std::vector<const MarkupLine*> recipes;
        if (depth > MaxDepth) return recipes;  // ApplyLine() reports the error
        for (const MarkupWord& word : line.Words | std::views::reverse) {
            const MarkupLine* recipe = FindBaseRecipe(word);
            if (!recipe) continue;
            recipes.push_back(recipe);
            std::ranges::copy(FindAllBaseRecipes(*recipe, depth + 1), std::back_inserter(recipes));
        }
        return recipes;
    }

    // Returns the values of the placeholders in a layer. If a placeholder has several values, the first one is used:
    // from the layer's own line, from its parent, or from a base recipe.
    PlaceholderValues GetPlaceholderValues(const MarkupLine& line, const PlaceholderValues& parentValues,
                                           int depth) const {
        PlaceholderValues values;
        values.AddMissing(line);
        values.AddMissing(parentValues);
        for (const MarkupLine* baseRecipe : FindAllBaseRecipes(line, depth)) values.AddMissing(*baseRecipe);
        return values;
    }

    // Applies all words of a line to the layer, and adds the layers that the line contains.
    void ApplyLine(const MarkupLine& line, const PlaceholderValues& values, int depth, PictureRecipe& layer) {
        if (depth > MaxDepth) {
            errors.push_back(line.MakeError(line.Name + " refers to itself"));
            return;
        }
        for (const MarkupWord& word : line.Words) {
            if (!values.HasValuesFor(word)) isComplete = false;
            const MarkupWord replacedWord = values.ReplaceIn(word);
            if (const MarkupLine* baseRecipe = FindBaseRecipe(replacedWord)) {
                ApplyLine(*baseRecipe, values, depth + 1, layer);
                SetFieldsFromArguments(layer, replacedWord, line, "a picture", errors);  // such as `dressed size=90`
            } else {
                ApplyWord(replacedWord, line, layer);
            }
        }
        for (const MarkupLine& child : line.Children) layer.Layers.push_back(ReadLayer(child, values, depth));
    }

    // Applies a word that is not the name of a recipe: an emoji, letters, or a field such as `flat`.
    void ApplyWord(const MarkupWord& word, const MarkupLine& line, PictureRecipe& layer) {
        const bool isEmojiOrLetters = word.Kind != MarkupWord::Plain;
        if (isEmojiOrLetters) layer.Sign = word.Text;
        const bool isField = SetFieldsFromMarkup(layer, word, line, "a picture", errors);
        if (!isEmojiOrLetters && !isField)
            errors.push_back(line.MakeError("no picture or style is called " + word.Text));
    }

    const LinesByName& lines;
    std::vector<FileError>& errors;
    bool isComplete = true;
};
}  // namespace

std::optional<PictureRecipe> ReadRecipe(const MarkupLine& line, const LinesByName& lines,
                                        std::vector<FileError>& errors) {
    RecipeReader reader(lines, errors);
    PictureRecipe recipe = reader.ReadLayer(line);
    return reader.IsComplete() ? std::optional(std::move(recipe)) : std::nullopt;
}
