#include "engine/pictures/RecipeBook.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/MarkupFields.h"

namespace {
// Placeholder names with their values. If a name occurs twice, the first value is used.
using Placeholders = std::vector<std::pair<std::string_view, std::string_view>>;
bool IsPlaceholder(std::string_view text) { return text.starts_with('$'); }

struct RecipeReader {
    static constexpr int MaxDepth = 16;  // nesting limit, because recipes can refer to each other in a circle
    const std::map<std::string, MarkupLine, std::less<>>& Lines;
    std::vector<FileError>& Errors;
    bool HasOpenPlaceholder = false;  // whether a placeholder has no value

    // Reads a picture or layer. `outerValues` are the placeholder values of the enclosing line. The line's own values
    // take precedence.
    void ReadRecipe(const MarkupLine& line, PictureRecipe& recipe, const Placeholders& outerValues = {},
                    int depth = 0) {
        Placeholders placeholders;
        AddOwnValues(line, placeholders);
        placeholders.insert(placeholders.end(), outerValues.begin(), outerValues.end());
        AddInheritedValues(line, placeholders, depth);
        ApplyWords(line, recipe, placeholders, depth);
    }

private:
    const MarkupLine* FindBase(const MarkupWord& word) const {
        auto base = word.Kind == MarkupWord::Plain ? Lines.find(word.Text) : Lines.end();
        return base == Lines.end() ? nullptr : &base->second;
    }

    static void AddOwnValues(const MarkupLine& line, Placeholders& placeholders) {
        for (auto& word : line.Words)
            for (auto& [key, value] : word.Arguments)
                if (IsPlaceholder(key)) placeholders.emplace_back(key, value);
    }

    void AddInheritedValues(const MarkupLine& line, Placeholders& placeholders, int depth) const {
        if (depth > MaxDepth) return;
        for (auto word = line.Words.rbegin(); word != line.Words.rend(); word++)  // later words take precedence
            if (const MarkupLine* base = FindBase(*word)) {
                AddOwnValues(*base, placeholders);
                AddInheritedValues(*base, placeholders, depth + 1);
            }
    }

    // Replaces a placeholder with its value, which can be another placeholder. Returns false if it has no value.
    bool Resolve(std::string& text, const Placeholders& placeholders) {
        for (int depth = 0; IsPlaceholder(text) && depth < MaxDepth; depth++) {
            auto entry = std::ranges::find(placeholders, text, &Placeholders::value_type::first);
            if (entry == placeholders.end()) break;
            text = entry->second;
        }
        HasOpenPlaceholder |= IsPlaceholder(text);
        return !IsPlaceholder(text);
    }

    // Applies all words of a line to the recipe.
    void ApplyWords(const MarkupLine& line, PictureRecipe& recipe, const Placeholders& placeholders, int depth) {
        if (depth > MaxDepth) return Errors.push_back(line.MakeError(line.Name + " refers to itself"));
        for (auto& originalWord : line.Words) {
            MarkupWord word{originalWord.Text, originalWord.Kind, {}};
            if (word.Kind == MarkupWord::Plain && !Resolve(word.Text, placeholders)) continue;
            for (auto [key, value] : originalWord.Arguments)
                if (!IsPlaceholder(key) && Resolve(value, placeholders)) word.Arguments.emplace_back(key, value);
            const MarkupLine* base = FindBase(word);
            if (base) ApplyWords(*base, recipe, placeholders, depth + 1);
            if (word.Kind != MarkupWord::Plain) recipe.Sign = word.Text;
            bool isHandled = SetFieldsFromMarkup(recipe, word, line, "a picture", Errors);
            if (!isHandled && !base && word.Kind == MarkupWord::Plain)
                Errors.push_back(line.MakeError("no picture or style is called " + word.Text));
        }
        for (auto& part : line.Children) ReadRecipe(part, recipe.Layers.emplace_back(), placeholders, depth);
    }
};
}  // namespace

RecipeBook::RecipeBook(const std::string& folder) {
    for (auto& path : ListFiles(folder, ".txt"))
        for (auto& line : LoadMarkup(path, loadErrors)) {
            auto [first, isNew] = lines.try_emplace(line.Name, line);
            if (!isNew) loadErrors.push_back(line.MakeError(line.Name + " is defined twice"));
        }
    for (auto& error : loadErrors) LogError(error.ToText());
}

std::optional<PictureRecipe> RecipeBook::FindRecipe(std::string_view name) const {
    auto line = lines.find(name);
    if (line == lines.end()) return std::nullopt;
    std::vector<FileError> errors;
    PictureRecipe recipe;
    RecipeReader reader{lines, errors};
    reader.ReadRecipe(line->second, recipe);
    for (auto& error : errors) LogError(error.ToText());
    if (reader.HasOpenPlaceholder) return std::nullopt;
    return recipe;
}

std::vector<FileError> RecipeBook::FindRecipeErrors() const {
    std::vector<FileError> errors = loadErrors;
    for (auto& [name, line] : lines) {
        PictureRecipe recipe;
        RecipeReader{lines, errors}.ReadRecipe(line, recipe);
    }
    return errors;
}
