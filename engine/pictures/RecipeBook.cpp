// Reads the recipes of all pictures. PictureRecipe.h explains their format.
#include "engine/pictures/RecipeBook.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/MarkupFields.h"
#include "engine/pictures/PlaceholderValues.h"

namespace {
using LinesByName = std::map<std::string, MarkupLine, std::less<>>;

// Reads a recipe with its layers. Example:
//
//     dressed     $hat=Hat/None
//       hat       $hat
//     Enemy/7     dressed $hat=Hat/Cook
//
// ReadLayer() collects the placeholder values of `Enemy/7` and applies its line. The word `dressed` is a base recipe,
// so its line is applied to the same layer. This line contains another line, which becomes a layer inside the picture.
class RecipeReader {
public:
    RecipeReader(const LinesByName& lines, std::vector<FileError>& errors) : lines(lines), errors(errors) {}

    PictureRecipe ReadRecipe(const MarkupLine& line) { return ReadLayer(line, /*outerValues=*/{}, /*depth=*/0); }
    // Whether any placeholder has no value, so that the recipe is not a picture but only a base for other recipes.
    bool HasEmptyPlaceholder() const { return hasEmptyPlaceholder; }

private:
    static constexpr int MaxDepth = 16;  // nesting limit, because recipes can refer to each other in a circle

    // `outerValues` are the placeholder values of the enclosing layer. `depth` is the number of base recipes that the
    // line is nested in.
    PictureRecipe ReadLayer(const MarkupLine& line, const PlaceholderValues& outerValues, int depth) {
        PlaceholderValues values;
        values.AddMissing(line);
        values.AddMissing(outerValues);
        AddDefaultValues(line, values, depth);
        PictureRecipe layer;
        ApplyLine(line, values, depth, layer);
        return layer;
    }

    // Adds the values that the line's base recipes define.
    void AddDefaultValues(const MarkupLine& line, PlaceholderValues& values, int depth) const {
        if (depth > MaxDepth) return;
        for (auto word = line.Words.rbegin(); word != line.Words.rend(); word++) {  // later words take precedence
            const MarkupLine* base = FindBaseRecipe(*word);
            if (!base) continue;
            values.AddMissing(*base);
            AddDefaultValues(*base, values, depth + 1);
        }
    }

    const MarkupLine* FindBaseRecipe(const MarkupWord& word) const {
        if (word.Kind != MarkupWord::Plain) return nullptr;
        auto line = lines.find(word.Text);
        return line == lines.end() ? nullptr : &line->second;
    }

    // Applies all words of a line to the layer, and adds the layers that the line contains.
    void ApplyLine(const MarkupLine& line, const PlaceholderValues& values, int depth, PictureRecipe& layer) {
        if (depth > MaxDepth) {
            errors.push_back(line.MakeError(line.Name + " refers to itself"));
            return;
        }
        for (const MarkupWord& word : line.Words) {
            const std::optional<MarkupWord> resolvedWord = ReplacePlaceholders(word, values);
            if (!resolvedWord) continue;
            const MarkupLine* baseRecipe = FindBaseRecipe(*resolvedWord);
            if (baseRecipe) ApplyLine(*baseRecipe, values, depth + 1, layer);
            ApplyWord(*resolvedWord, line, baseRecipe != nullptr, layer);
        }
        for (const MarkupLine& child : line.Children) layer.Layers.push_back(ReadLayer(child, values, depth));
    }

    // Applies a word and its arguments. Examples:
    //     figure edge=5   sets the field `Edge`, after the base recipe `figure` has been applied
    //     "🧟" size=140   draws an emoji, and sets the field `Size`
    //     flat            sets the field `Flat` to true
    void ApplyWord(const MarkupWord& word, const MarkupLine& line, bool isBaseRecipe, PictureRecipe& layer) {
        const bool isEmojiOrLetters = word.Kind != MarkupWord::Plain;
        if (isEmojiOrLetters) layer.Sign = word.Text;
        const bool isField = SetFieldsFromMarkup(layer, word, line, "a picture", errors);
        const bool isKnown = isBaseRecipe || isEmojiOrLetters || isField;
        if (!isKnown) errors.push_back(line.MakeError("no picture or style is called " + word.Text));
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

RecipeBook::RecipeBook(const std::string& folder) {
    for (auto& path : ListFiles(folder, ".txt"))
        for (auto& line : LoadMarkup(path, loadErrors)) {
            bool isNew = lines.try_emplace(line.Name, line).second;
            if (!isNew) loadErrors.push_back(line.MakeError(line.Name + " is defined twice"));
        }
    for (auto& error : loadErrors) LogError(error.ToText());
}

std::optional<PictureRecipe> RecipeBook::FindRecipe(std::string_view name) const {
    const auto line = lines.find(name);
    if (line == lines.end()) return std::nullopt;
    std::vector<FileError> errors;
    RecipeReader reader(lines, errors);
    PictureRecipe recipe = reader.ReadRecipe(line->second);
    for (auto& error : errors) LogError(error.ToText());
    const bool isOnlyBaseForOtherRecipes = reader.HasEmptyPlaceholder();
    if (isOnlyBaseForOtherRecipes) return std::nullopt;
    return recipe;
}

std::vector<FileError> RecipeBook::FindRecipeErrors() const {
    std::vector<FileError> errors = loadErrors;
    for (auto& [name, line] : lines) RecipeReader(lines, errors).ReadRecipe(line);
    return errors;
}
