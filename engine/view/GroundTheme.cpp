// Reads the appearance of all grounds from assets/grounds.txt. GroundTheme.h explains the format.
#include "engine/view/GroundTheme.h"

#include "engine/base/MarkupFields.h"

namespace {
// Returns a copy of a word that only has its arguments. In `Meadow light=#C8E0A0`, for example, `Meadow` is the name of
// a theme, and only `light` is a field to set.
MarkupWord WithoutText(MarkupWord word) {
    word.Text.clear();
    return word;
}

struct ThemeLibrary : AssetLibrary<GroundTheme> {
    ThemeLibrary() {
        for (auto& line : LoadMarkup("assets/grounds.txt", Errors)) AddTheme(line);
        LogErrors();
    }

private:
    // The first word can be another theme, as in `Pasture Meadow light=#C8E0A0`.
    void AddTheme(const MarkupLine& line) {
        const GroundTheme* baseTheme = line.Words.empty() ? nullptr : Find(line.Words.front().Text);
        GroundTheme theme = baseTheme ? *baseTheme : GroundTheme();
        theme.Name = line.Name;
        for (const MarkupWord& word : line.Words) {
            const bool isBaseTheme = baseTheme && &word == &line.Words.front();
            const MarkupWord fields = isBaseTheme ? WithoutText(word) : word;
            // Adds errors for invalid arguments itself. Returns false if the word's text names no field.
            const bool isValid = SetFieldsFromMarkup(theme, fields, line, "a ground", Errors);
            if (!isValid) Errors.push_back(line.MakeError("there is no ground " + word.Text));
        }
        for (const MarkupLine& layerLine : line.Children) theme.Layers.push_back(ReadLayer(layerLine));
        Items[line.Name] = std::move(theme);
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
        for (const MarkupWord& word : line.Words) {
            const bool isKind = &word == &line.Words.front();
            const MarkupWord fields = isKind ? WithoutText(word) : word;
            const bool isValid = SetFieldsFromMarkup(layer, fields, line, description, Errors);
            if (!isValid) Errors.push_back(line.MakeError(description + " has no " + word.Text));
        }
        return layer;
    }

    // A layer without a kind starts with the name of its picture.
    GroundTheme::Decoration ReadDecoration(const MarkupLine& line) {
        GroundTheme::Decoration decoration;
        for (const MarkupWord& word : line.Words) {
            const bool isField = SetFieldsFromMarkup(decoration, word, line, "a ground decoration", Errors);
            const bool isValid = isField || FromText(word.Text, decoration.Pic);
            if (!isValid) Errors.push_back(line.MakeError("no picture or kind of layer is called " + word.Text));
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
