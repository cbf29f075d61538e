// Reads the appearance of all grounds from assets/grounds.txt. GroundTheme.h explains the format. The first word of a
// line says what the line describes, and everything after it sets fields:
//
//     Pasture  Meadow light=#C8E0A0           a copy of the ground Meadow; a new ground has no such word
//       path   Surface color=#E0D0A0 liquid   a kind of layer
//       tuft   Ground/Tuft often=.5           a layer with copies of this picture
#include "engine/view/GroundTheme.h"

#include <ranges>

#include "engine/base/MarkupFields.h"

namespace {
std::string GetFirstWord(const MarkupLine& line) { return line.Words.empty() ? "" : line.Words.front().Text; }

struct ThemeLibrary : AssetLibrary<GroundTheme> {
    ThemeLibrary() {
        for (auto& line : LoadMarkup("assets/grounds.txt", Errors)) AddTheme(line);
        LogErrors();
    }

private:
    void AddTheme(const MarkupLine& line) {
        GroundTheme theme = SetFields(GetBaseTheme(line), line, "a ground");
        theme.Name = line.Name;
        for (const MarkupLine& layerLine : line.Children) theme.Layers.push_back(ReadLayer(layerLine));
        Items[line.Name] = std::move(theme);
    }

    // Returns a copy of the ground on which the line is based, or an empty one.
    GroundTheme GetBaseTheme(const MarkupLine& line) {
        const std::string name = GetFirstWord(line);
        if (name.empty()) return {};
        if (const GroundTheme* theme = Find(name)) return *theme;
        Errors.push_back(line.MakeError("there is no ground " + name));
        return {};
    }

    GroundTheme::Layer ReadLayer(const MarkupLine& line) {
        const std::string kind = GetFirstWord(line);
        if (kind == "Band") return SetFields(GroundTheme::Band(), line, "a band");
        if (kind == "Surface") return SetFields(GroundTheme::Surface(), line, "a surface");
        if (kind == "Paving") return SetFields(GroundTheme::Paving(), line, "a paving");
        if (kind == "Cluster") return SetFields(GroundTheme::Cluster(), line, "a cluster");

        GroundTheme::Decoration decoration;
        const bool isPicture = FromText(kind, decoration.Pic);
        if (!isPicture) Errors.push_back(line.MakeError("no picture or kind of layer is called " + kind));
        return SetFields(std::move(decoration), line, "a ground decoration");
    }

    // Returns `target` with the fields that the line sets. An argument such as `color=#E0D0A0` belongs to the word
    // before it. So the first word has arguments, too, although it is not a field itself.
    template <class T>
    T SetFields(T target, const MarkupLine& line, const std::string& description) {
        if (!line.Words.empty()) SetFieldsFromArguments(target, line.Words.front(), line, description, Errors);
        for (const MarkupWord& word : line.Words | std::views::drop(1)) {
            const bool isField = SetFieldsFromMarkup(target, word, line, description, Errors);
            if (!isField) Errors.push_back(line.MakeError(description + " has no " + word.Text));
        }
        return target;
    }
};

ThemeLibrary& GetThemes() {
    static ThemeLibrary themes;
    return themes;
}
}  // namespace

const GroundTheme* GroundTheme::Find(std::string_view name) { return GetThemes().Find(name); }
const std::vector<FileError>& GroundTheme::GetLoadErrors() { return GetThemes().Errors; }
