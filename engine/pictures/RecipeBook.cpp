// Reads the recipes of all pictures. A recipe can be based on other recipes and replace their placeholders, such as
// `$coat`.
#include "engine/pictures/RecipeBook.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/MarkupFields.h"

namespace {
// Placeholder names with their values. If a name occurs twice, the first value is used.
using Placeholders = std::vector<std::pair<std::string_view, std::string_view>>;
bool IsPlaceholder(std::string_view text) { return text.starts_with('$'); }

class RecipeReader {
public:
    RecipeReader(const std::map<std::string, MarkupLine, std::less<>>& lines, std::vector<FileError>& errors)
        : lines(lines), errors(errors) {}

    PictureRecipe ReadRecipe(const MarkupLine& line) {
        PictureRecipe recipe;
        ReadLayer(line, recipe, {}, 0);
        return recipe;
    }
    // Whether any placeholder has no value, so that the recipe is not a picture but only a base for other recipes.
    bool HasEmptyPlaceholder() const { return hasEmptyPlaceholder; }

private:
    static constexpr int MaxDepth = 16;  // nesting limit, because recipes can refer to each other in a circle

    // Reads a picture or layer. `outerValues` are the placeholder values of the enclosing line. The line's own values
    // take precedence.
    void ReadLayer(const MarkupLine& line, PictureRecipe& recipe, const Placeholders& outerValues, int depth) {
        Placeholders placeholders;
        AddOwnValues(line, placeholders);
        placeholders.insert(placeholders.end(), outerValues.begin(), outerValues.end());
        AddInheritedValues(line, placeholders, depth);
        ApplyLine(line, recipe, placeholders, depth);
    }

    const MarkupLine* FindBaseRecipe(const MarkupWord& word) const {
        if (word.Kind != MarkupWord::Plain) return nullptr;
        auto line = lines.find(word.Text);
        return line == lines.end() ? nullptr : &line->second;
    }

    static void AddOwnValues(const MarkupLine& line, Placeholders& placeholders) {
        for (auto& word : line.Words)
            for (auto& [key, value] : word.Arguments)
                if (IsPlaceholder(key)) placeholders.emplace_back(key, value);
    }

    void AddInheritedValues(const MarkupLine& line, Placeholders& placeholders, int depth) const {
        if (depth > MaxDepth) return;
        for (auto word = line.Words.rbegin(); word != line.Words.rend(); word++)  // later words take precedence
            if (const MarkupLine* base = FindBaseRecipe(*word)) {
                AddOwnValues(*base, placeholders);
                AddInheritedValues(*base, placeholders, depth + 1);
            }
    }

    // If `text` is a placeholder, returns its value, otherwise the text itself. The value can be another placeholder.
    // Returns nullopt and sets `hasEmptyPlaceholder` if the placeholder has no value.
    std::optional<std::string> ResolvePlaceholder(std::string text, const Placeholders& placeholders) {
        for (int depth = 0; IsPlaceholder(text) && depth < MaxDepth; depth++) {
            auto placeholder = std::ranges::find(placeholders, text, &Placeholders::value_type::first);
            if (placeholder == placeholders.end()) break;
            text = placeholder->second;
        }
        const bool isResolved = !IsPlaceholder(text);
        if (isResolved) return text;
        hasEmptyPlaceholder = true;
        return std::nullopt;
    }

    // Replaces the placeholders in a word and in the values of its arguments. Returns nullopt if the word itself is a
    // placeholder that has no value. Removes each argument such as `fill=$coat` if $coat has no value. Also removes
    // arguments such as `$coat=#FFFFFF`, because they only define the value of a placeholder.
    std::optional<MarkupWord> ResolveWord(const MarkupWord& word, const Placeholders& placeholders) {
        const bool canBePlaceholder = word.Kind == MarkupWord::Plain;
        const std::optional<std::string> text =
            canBePlaceholder ? ResolvePlaceholder(word.Text, placeholders) : word.Text;
        if (!text) return std::nullopt;
        MarkupWord resolvedWord{*text, word.Kind, {}};
        for (auto& [key, argument] : word.Arguments) {
            const bool definesPlaceholder = IsPlaceholder(key);
            if (definesPlaceholder) continue;
            std::optional<std::string> value = ResolvePlaceholder(argument, placeholders);
            if (value) resolvedWord.Arguments.emplace_back(key, *value);
        }
        return resolvedWord;
    }

    // Applies all words of a line to the recipe, and adds the layers that the line contains.
    void ApplyLine(const MarkupLine& line, PictureRecipe& recipe, const Placeholders& placeholders, int depth) {
        if (depth > MaxDepth) {
            errors.push_back(line.MakeError(line.Name + " refers to itself"));
            return;
        }
        for (auto& word : line.Words) {
            std::optional<MarkupWord> resolvedWord = ResolveWord(word, placeholders);
            if (resolvedWord) ApplyWord(*resolvedWord, line, recipe, placeholders, depth);
        }
        for (auto& layerLine : line.Children) ReadLayer(layerLine, recipe.Layers.emplace_back(), placeholders, depth);
    }

    // Applies a word and its arguments. Examples:
    //     figure edge=5   copies the recipe `figure`, then sets the field `Edge`
    //     "🧟" size=140   draws an emoji, and sets the field `Size`
    //     flat            sets the field `Flat` to true
    void ApplyWord(const MarkupWord& word, const MarkupLine& line, PictureRecipe& recipe,
                   const Placeholders& placeholders, int depth) {
        const MarkupLine* baseRecipe = FindBaseRecipe(word);
        const bool isEmojiOrLetters = word.Kind != MarkupWord::Plain;
        if (baseRecipe) ApplyLine(*baseRecipe, recipe, placeholders, depth + 1);
        else if (isEmojiOrLetters) recipe.Sign = word.Text;
        const bool wasAppliedAsField = SetFieldsFromMarkup(recipe, word, line, "a picture", errors);
        const bool isKnown = baseRecipe || isEmojiOrLetters || wasAppliedAsField;
        if (!isKnown) errors.push_back(line.MakeError("no picture or style is called " + word.Text));
    }

    const std::map<std::string, MarkupLine, std::less<>>& lines;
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
