// Lists the assets that templates and rewards need. The content check reports those that are missing.
#include "app/check/AssetReferences.h"

#include "app/Assets.h"
#include "engine/base/Files.h"
#include "save/Loot.h"
#include "save/events/EventDefinition.h"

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

// Code puts together the names of the following templates. So each reference names the file in which a developer can
// correct them.

void AddDropReference(const LootData& drop, std::vector<AssetReference>& references) {
    const std::string itemName = Utils::GetItemTemplateName(drop);
    const bool canDrop = !itemName.empty();
    if (!canDrop) return;
    references.push_back({.Kind = "template", .Name = "Prefabs/Item/" + itemName, .File = "save/DroppedItems.cpp"});
}

// Adds a reference to the template that shows the event's tokens in a list of rewards.
void AddTokenReference(const EventDefinition& event, std::vector<AssetReference>& references) {
    const bool hasTokens = event.AddToken != nullptr;
    if (!hasTokens) return;
    references.push_back({.Kind = "template",
                          .Name = "UIItems/UIRewardItem" + GetEnumName(event.Token.Type),
                          .File = "assets/screens/reward.ui"});
}
}  // namespace

void AddTemplatesOfPanels(std::vector<AssetReference>& references) {
    std::vector<AssetReference> templates;
    for (AssetReference reference : references) {
        if (reference.Kind != "panel") continue;
        reference.Kind = "template";
        templates.push_back(reference);
    }
    references.insert(references.end(), templates.begin(), templates.end());
}

std::vector<AssetReference> FindAssetsUsedByTemplates() {
    std::vector<AssetReference> references;
    std::vector<FileError> ignoredErrors;  // the game reports them when it loads the same files
    for (const char* folder : TemplateFolders)
        for (const std::string& file : ListFiles(folder, ""))
            for (const MarkupLine& line : LoadMarkup(file, ignoredErrors)) AddMarkupReferences(line, references);
    AddTemplatesOfPanels(references);
    return references;
}

std::vector<AssetReference> FindAssetsUsedByLoot() {
    std::vector<AssetReference> references;
    for (CurrencyType currency : {CurrencyType::Coin, CurrencyType::Diamond, CurrencyType::Rune})
        AddDropReference({currency, 1}, references);
    for (LootType dropType : GetEnumValues<LootType>()) AddDropReference(LootData(dropType), references);
    for (const EventDefinition& event : EventDefinition::GetAll()) AddTokenReference(event, references);
    return references;
}
