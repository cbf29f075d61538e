// Lists the assets that the markup files of templates name, such as `sound=coin` or "a text for the player".
#include "app/Assets.h"
#include "app/check/AssetReferences.h"
#include "engine/base/Files.h"

namespace {
// Returns the kind of asset that a template's argument names. For example, sound=coin names a sound. Returns
// nullptr if arguments with this name contain no assets.
const char* FindAssetKindOfArgument(const std::string& argumentName) {
    if (argumentName == "sound" || argumentName.ends_with("Sound")) return "sound";
    if (argumentName.ends_with("Term")) return "term";
    if (argumentName == "opens") return "panel";
    return nullptr;
}

// Adds the references in a line of a markup file, and in its child lines.
void AddMarkupReferences(const MarkupLine& line, std::vector<AssetReference>& references) {
    auto addReference = [&](const std::string& kind, const std::string& name) {
        references.push_back({.Kind = kind, .Name = name, .File = line.File, .Line = line.Line});
    };
    for (const MarkupWord& word : line.Words) {
        if (word.Kind == MarkupWord::TranslatableText) addReference("term", word.Text);
        for (const auto& [name, value] : word.Arguments) {
            const char* kind = FindAssetKindOfArgument(name);
            const bool isVariable = value.starts_with('$');
            if (kind && !value.empty() && !isVariable) addReference(kind, value);
        }
    }
    for (const MarkupLine& child : line.Children) AddMarkupReferences(child, references);
}
}  // namespace

std::vector<AssetReference> FindAssetsUsedByTemplates() {
    std::vector<AssetReference> references;
    std::vector<FileError> ignoredErrors;  // the game reports them when it loads the same files
    for (const char* folder : TemplateFolders)
        for (const std::string& file : ListFiles(folder, ""))
            for (const MarkupLine& line : LoadMarkup(file, ignoredErrors)) AddMarkupReferences(line, references);
    return references;
}
