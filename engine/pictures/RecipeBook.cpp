#include "engine/pictures/RecipeBook.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/MarkupFields.h"

namespace {
// Placeholder names with their values. If a name occurs twice, the first value is used.
using Blanks = std::vector<std::pair<std::string_view, std::string_view>>;
bool IsBlank(std::string_view text) { return text.starts_with('$'); }

struct Cook {
    static constexpr int Deepest = 16;  // limit for recipes that refer to each other in a circle
    const std::map<std::string, MarkupLine, std::less<>>& Lines;
    std::vector<FileError>& Faults;
    bool LeftOpen = false;  // a placeholder has no value

    // Reads a picture or layer. Its own placeholder values take precedence over those of the enclosing line, `around`.
    void Make(const MarkupLine& line, Recipe& to, const Blanks& around = {}, int depth = 0) {
        Blanks blanks;
        AddOwn(line, blanks);
        blanks.insert(blanks.end(), around.begin(), around.end());
        AddInherited(line, blanks, depth);
        Read(line, to, blanks, depth);
    }

private:
    const MarkupLine* BaseOf(const MarkupWord& word) const {
        auto base = word.Kind == MarkupWord::Plain ? Lines.find(word.Text) : Lines.end();
        return base == Lines.end() ? nullptr : &base->second;
    }

    static void AddOwn(const MarkupLine& line, Blanks& blanks) {
        for (auto& word : line.Words)
            for (auto& [key, value] : word.Arguments)
                if (IsBlank(key)) blanks.emplace_back(key, value);
    }

    void AddInherited(const MarkupLine& line, Blanks& blanks, int depth) const {
        if (depth > Deepest) return;
        for (auto word = line.Words.rbegin(); word != line.Words.rend(); word++)  // later words take precedence
            if (const MarkupLine* base = BaseOf(*word)) {
                AddOwn(*base, blanks);
                AddInherited(*base, blanks, depth + 1);
            }
    }

    // Replaces a placeholder by its value, which can be another placeholder. Returns false if it has no value.
    bool FillIn(std::string& text, const Blanks& blanks) {
        for (int depth = 0; IsBlank(text) && depth < Deepest; depth++) {
            auto filled = std::ranges::find(blanks, text, &Blanks::value_type::first);
            if (filled == blanks.end()) break;
            text = filled->second;
        }
        LeftOpen |= IsBlank(text);
        return !IsBlank(text);
    }

    // Applies all words of a line to the recipe.
    void Read(const MarkupLine& line, Recipe& to, const Blanks& blanks, int depth) {
        if (depth > Deepest) return Faults.push_back(line.MakeError(line.Name + " starts from itself"));
        for (auto& written : line.Words) {
            MarkupWord word{written.Text, written.Kind, {}};
            if (word.Kind == MarkupWord::Plain && !FillIn(word.Text, blanks)) continue;
            for (auto [key, value] : written.Arguments)
                if (!IsBlank(key) && FillIn(value, blanks)) word.Arguments.emplace_back(key, value);
            const MarkupLine* base = BaseOf(word);
            if (base) Read(*base, to, blanks, depth + 1);
            if (word.Kind != MarkupWord::Plain) to.Sign = word.Text;
            bool taken = FillFields(to, word, line, "a picture", Faults);
            if (!taken && !base && word.Kind == MarkupWord::Plain)
                Faults.push_back(line.MakeError("no picture or style is called " + word.Text));
        }
        for (auto& part : line.Children) Make(part, to.Layers.emplace_back(), blanks, depth);
    }
};
}  // namespace

RecipeBook::RecipeBook(const std::string& folder) {
    for (auto& path : ListFiles(folder, ".txt"))
        for (auto& line : LoadMarkup(path, unread)) {
            auto [first, isNew] = lines.try_emplace(line.Name, line);
            if (!isNew) unread.push_back(line.MakeError(line.Name + " is there twice"));
        }
    for (auto& fault : unread) LogError(fault.ToText());
}

std::optional<Recipe> RecipeBook::Find(std::string_view name) const {
    auto line = lines.find(name);
    if (line == lines.end()) return std::nullopt;
    std::vector<FileError> faults;
    Recipe recipe;
    Cook cook{lines, faults};
    cook.Make(line->second, recipe);
    for (auto& fault : faults) LogError(fault.ToText());
    if (cook.LeftOpen) return std::nullopt;
    return recipe;
}

std::vector<FileError> RecipeBook::GetErrors() const {
    std::vector<FileError> faults = unread;
    for (auto& [name, line] : lines) {
        Recipe recipe;
        Cook{lines, faults}.Make(line, recipe);
    }
    return faults;
}
