// Reads the appearance of all grounds from assets/grounds.txt. GroundTheme.h explains the format.
#include "engine/view/GroundTheme.h"

#include "engine/base/MarkupFields.h"

namespace {
struct ThemeLibrary : AssetLibrary<GroundTheme> {
    ThemeLibrary() {
        for (auto& line : LoadMarkup("assets/grounds.txt", Errors)) AddTheme(line);
        LogErrors();
    }

private:
    void AddTheme(const MarkupLine& line) {
        GroundTheme& theme = Items[line.Name];
        theme.Name = line.Name;
        for (auto& word : line.Words) ApplyWord(word, line, theme);
        for (auto& layerLine : line.Children) theme.Layers.push_back(ReadLayer(layerLine));
    }

    // If the word is the name of another theme, copies that theme. In both cases, the arguments of the word are fields
    // of the new theme. After copying, only these arguments are left to read, so the text of the word is cleared.
    void ApplyWord(MarkupWord word, const MarkupLine& line, GroundTheme& theme) {
        if (const GroundTheme* baseTheme = Find(word.Text)) {
            theme = *baseTheme;
            theme.Name = line.Name;
            word.Text.clear();
        }
        bool isValid = SetFieldsFromMarkup(theme, word, line, "a ground", Errors);
        if (!isValid) Errors.push_back(line.MakeError("there is no ground " + word.Text));
    }

    GroundTheme::Layer ReadLayer(const MarkupLine& line) {
        const std::string kind = line.Words.empty() ? "" : line.Words.front().Text;
        if (kind == "Band") return Read<GroundTheme::Band>(line, "a band");
        if (kind == "Surface") return Read<GroundTheme::Surface>(line, "a surface");
        if (kind == "Paving") return Read<GroundTheme::Paving>(line, "a paving");
        if (kind == "Cluster") return Read<GroundTheme::Cluster>(line, "a cluster");
        return ReadDecoration(line);
    }

    // Reads the fields of a layer whose first word is its kind.
    template <typename T>
    T Read(const MarkupLine& line, const std::string& description) {
        T layer;
        std::vector<MarkupWord> words = line.Words;
        words.front().Text.clear();  // the kind
        for (const MarkupWord& word : words) {
            bool isValid = SetFieldsFromMarkup(layer, word, line, description, Errors);
            if (!isValid) Errors.push_back(line.MakeError(description + " has no " + word.Text));
        }
        return layer;
    }

    GroundTheme::Decoration ReadDecoration(const MarkupLine& line) {
        GroundTheme::Decoration decoration;
        for (auto& word : line.Words) {
            bool isField = SetFieldsFromMarkup(decoration, word, line, "a ground decoration", Errors);
            bool isValid = isField || FromText(word.Text, decoration.Pic);
            if (!isValid) Errors.push_back(line.MakeError("there is no picture " + word.Text));
        }
        return decoration;
    }
};
ThemeLibrary& GetThemes() {
    static ThemeLibrary themes;
    return themes;
}
}  // namespace

const GroundTheme* GroundTheme::Find(std::string_view name) { return GetThemes().Find(name); }
const std::vector<FileError>& GroundTheme::GetLoadErrors() { return GetThemes().Errors; }
