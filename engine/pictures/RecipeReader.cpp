// Reads a picture recipe from its line in a recipe book. PictureRecipe.h explains the format. Example:
//
//     dressed     $hat=Hat/None
//       hat       $hat
//     Enemy/7     dressed $hat=Hat/Cook
//
// Each layer is read in two passes. The first pass collects the values of its placeholders: `$hat=Hat/Cook` has
// priority over the default in the base recipe `dressed`. The second pass applies the words of `dressed` and of
// `Enemy/7` to the layer. The line `hat` inside of `dressed` becomes a layer inside of the picture.
#include "engine/pictures/RecipeReader.h"

#include "engine/base/MarkupFields.h"
#include "engine/pictures/PlaceholderValues.h"

namespace {
class RecipeReader {
public:
    RecipeReader(const LinesByName& lines, std::vector<FileError>& errors) : lines(lines), errors(errors) {}

    // `depth` is the number of base recipes that this layer is nested in.
    PictureRecipe ReadLayer(const MarkupLine& line, const PlaceholderValues& parentValues = {}, int depth = 0) {
        PlaceholderValues values;  // keeps the first value of each placeholder
        values.AddMissing(line);
        values.AddMissing(parentValues);
        AddDefaultValues(line, depth, values);
        PictureRecipe layer;
        ApplyLine(line, values, depth, layer);
        return layer;
    }

    // Whether ReadLayer() has found a placeholder without a value.
    bool HasEmptyPlaceholder() const { return hasEmptyPlaceholder; }

private:
    static constexpr int MaxDepth = 16;  // recipes could refer to each other in a circle

    const MarkupLine* FindBaseRecipe(const MarkupWord& word) const {
        if (word.Kind != MarkupWord::Plain) return nullptr;
        auto line = lines.find(word.Text);
        return line == lines.end() ? nullptr : &line->second;
    }

    // First pass: adds the values that the line's base recipes define.
    void AddDefaultValues(const MarkupLine& line, int depth, PlaceholderValues& values) const {
        if (depth > MaxDepth) return;                                               // ApplyLine() reports the error
        for (auto word = line.Words.rbegin(); word != line.Words.rend(); word++) {  // later words take precedence
            const MarkupLine* base = FindBaseRecipe(*word);
            if (!base) continue;
            values.AddMissing(*base);
            AddDefaultValues(*base, depth + 1, values);
        }
    }

    // Second pass: applies all words of a line to the layer, and adds the layers that the line contains.
    void ApplyLine(const MarkupLine& line, const PlaceholderValues& values, int depth, PictureRecipe& layer) {
        if (depth > MaxDepth) {
            errors.push_back(line.MakeError(line.Name + " refers to itself"));
            return;
        }
        for (const MarkupWord& wordWithPlaceholders : line.Words) {
            const std::optional<MarkupWord> word = ReplacePlaceholders(wordWithPlaceholders, values);
            if (!word) continue;
            const MarkupLine* baseRecipe = FindBaseRecipe(*word);
            if (baseRecipe) ApplyLine(*baseRecipe, values, depth + 1, layer);
            const bool hasSetFields = SetFields(*word, line, layer);
            if (!baseRecipe && !hasSetFields)
                errors.push_back(line.MakeError("no picture or style is called " + word->Text));
        }
        for (const MarkupLine& child : line.Children) layer.Layers.push_back(ReadLayer(child, values, depth));
    }

    // Sets the fields that a word and its arguments name. Returns false if the word itself names no field. Examples:
    //     flat            sets the field `Flat` to true
    //     "🧟" size=140   draws an emoji, and sets the field `Size`
    //     figure edge=5   sets the field `Edge`, and returns false because `figure` is a base recipe
    bool SetFields(const MarkupWord& word, const MarkupLine& line, PictureRecipe& layer) {
        const bool isEmojiOrLetters = word.Kind != MarkupWord::Plain;
        if (isEmojiOrLetters) layer.Sign = word.Text;
        const bool isField = SetFieldsFromMarkup(layer, word, line, "a picture", errors);
        return isEmojiOrLetters || isField;
    }

    // Replaces the placeholders in a word and in the values of its arguments. Returns nullopt if the word itself is a
    // placeholder that has no value. Removes each argument such as `fill=$coat` if $coat has no value. Also removes
    // arguments such as `$coat=#FFFFFF`, because they only define the value of a placeholder.
    std::optional<MarkupWord> ReplacePlaceholders(const MarkupWord& word, const PlaceholderValues& values) {
        const bool canBePlaceholder = word.Kind == MarkupWord::Plain;
        const std::optional<std::string> text = canBePlaceholder ? Resolve(word.Text, values) : word.Text;
        if (!text) return std::nullopt;
        MarkupWord resolvedWord{*text, word.Kind, {}};
        for (auto& [key, argument] : word.Arguments) {
            const bool definesPlaceholder = PlaceholderValues::IsPlaceholder(key);
            if (definesPlaceholder) continue;
            const std::optional<std::string> value = Resolve(argument, values);
            if (value) resolvedWord.Arguments.emplace_back(key, *value);
        }
        return resolvedWord;
    }

    // Like PlaceholderValues::Resolve(), but also remembers that a placeholder has no value.
    std::optional<std::string> Resolve(const std::string& text, const PlaceholderValues& values) {
        std::optional<std::string> value = values.Resolve(text);
        if (!value) hasEmptyPlaceholder = true;
        return value;
    }

    const LinesByName& lines;
    std::vector<FileError>& errors;
    bool hasEmptyPlaceholder = false;
};
}  // namespace

std::optional<PictureRecipe> ReadRecipe(const MarkupLine& line, const LinesByName& lines,
                                        std::vector<FileError>& errors) {
    RecipeReader reader(lines, errors);
    PictureRecipe recipe = reader.ReadLayer(line);
    return reader.HasEmptyPlaceholder() ? std::nullopt : std::optional(std::move(recipe));
}
