// Reads a picture recipe from its line in a recipe book. PictureRecipe.h explains the format. Example:
//
//     dressed     $hat=Hat/None
//       hat       $hat
//     Enemy/7     dressed $hat=Hat/Cook
//
// Each layer is read in two steps:
//
//   1. Collect the values of its placeholders. `$hat=Hat/Cook` has priority over the default in the recipe `dressed`.
//   2. Apply the words of the line from left to right. The word `dressed` applies all words of this base recipe, and
//   adds
//      its layer `hat`.
#include "engine/pictures/RecipeReader.h"

#include <ranges>

#include "engine/base/MarkupFields.h"
#include "engine/pictures/PlaceholderValues.h"

namespace {
class RecipeReader {
public:
    RecipeReader(const LinesByName& lines, std::vector<FileError>& errors) : lines(lines), errors(errors) {}

    // `depth` is the number of base recipes around this layer.
    PictureRecipe ReadLayer(const MarkupLine& line, const PlaceholderValues& parentValues = {}, int depth = 0) {
        PlaceholderValues values;  // keeps the first value of each placeholder
        values.AddMissing(line);
        values.AddMissing(parentValues);
        AddDefaultValues(line, depth, values);
        PictureRecipe layer;
        ApplyLine(line, values, depth, layer);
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

    // Adds the values that the line's base recipes define. Later words have priority.
    void AddDefaultValues(const MarkupLine& line, int depth, PlaceholderValues& values) const {
        if (depth > MaxDepth) return;  // ApplyLine() reports the error
        for (const MarkupWord& word : line.Words | std::views::reverse) {
            const MarkupLine* baseRecipe = FindBaseRecipe(word);
            if (!baseRecipe) continue;
            values.AddMissing(*baseRecipe);
            AddDefaultValues(*baseRecipe, depth + 1, values);
        }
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
