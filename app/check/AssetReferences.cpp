#include "app/check/AssetReferences.h"

#include <sstream>

#include "app/Assets.h"
#include "battle/abilities/Evolutions.h"
#include "engine/base/Files.h"
#include "save/Loot.h"
#include "save/events/EventDefinition.h"
#include "ui/battle/choice/AbilityDisplay.h"

namespace {
// Adds a reference. For a panel, also adds a reference to its template.
void AddReference(const AssetReference& reference, std::vector<AssetReference>& references) {
    references.push_back(reference);
    if (reference.Kind != "panel") return;
    AssetReference templateReference = reference;
    templateReference.Kind = "template";
    references.push_back(templateReference);
}

// Returns the kind of asset whose name an argument of a template contains, or nullptr if it contains none.
const char* FindAssetKindOfArgument(const std::string& argumentName) {
    if (argumentName == "sound" || argumentName.ends_with("Sound")) return "sound";
    if (argumentName.ends_with("Term")) return "term";
    if (argumentName == "opens") return "panel";
    return nullptr;
}

// Adds the references of a line in a markup file, and of all lines below it.
void AddMarkupReferences(const MarkupLine& line, std::vector<AssetReference>& references) {
    auto addReference = [&](const std::string& kind, const std::string& name) {
        AddReference({.Kind = kind, .Name = name, .File = line.File, .Line = line.Line}, references);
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

// If a string literal follows `Prefix` in the source code, it is the name of an asset of this kind.
struct CodePattern {
    std::string_view Prefix;
    const char* Kind;
};
constexpr CodePattern CodePatterns[] = {
    {"Tr(", "term"},
    {"ShowToast(", "term"},
    {"SetTerm(", "term"},
    {"ShowProblem(", "term"},
    {"Sound::Play(", "sound"},
    {"PlayMusic(", "sound"},
    {"Picture::FindOrPlaceholder(", "picture"},
    {"Scenes::Load(", "scene"},
    {"LoadingSceneAsync(", "scene"},
    {"LoadUI(", "panel"},
    {"UISceneLoader::S().Find(", "panel"},
    {".ScreenPath = ", "template"},
    {".Lobby = ", "template"},
    {".TopUpPanel = ", "template"},
    {".Scene = ", "scene"},
};

// A string literal in a line of source code, with the code before and after it.
struct StringLiteral {
    std::string_view CodeBefore, Text, CodeAfter;
};

std::vector<StringLiteral> FindStringLiterals(std::string_view code) {
    std::vector<StringLiteral> literals;
    size_t openingQuote = code.find('"');
    while (openingQuote != std::string_view::npos) {
        const size_t closingQuote = code.find('"', openingQuote + 1);
        if (closingQuote == std::string_view::npos) break;
        literals.push_back({.CodeBefore = code.substr(0, openingQuote),
                            .Text = code.substr(openingQuote + 1, closingQuote - openingQuote - 1),
                            .CodeAfter = code.substr(closingQuote + 1)});
        openingQuote = code.find('"', closingQuote + 1);
    }
    return literals;
}

// Whether the literal is a complete value. Otherwise, it contains escape sequences, or the code adds something to it.
bool IsWholeValue(const StringLiteral& literal) {
    const bool isFollowedByEnd = literal.CodeAfter.find_first_of(",;)}") == 0;
    const bool hasEscapeSequence = literal.Text.find('\\') != std::string_view::npos;
    return isFollowedByEnd && !hasEscapeSequence && !literal.Text.empty();
}

// Returns the kind of asset that the literal refers to, or nullptr if it refers to no asset.
const char* FindAssetKind(const StringLiteral& literal) {
    for (const CodePattern& pattern : CodePatterns)
        if (literal.CodeBefore.ends_with(pattern.Prefix)) return pattern.Kind;
    const bool hasPlaceholder = literal.Text.find('{') != std::string_view::npos;
    const bool isTemplatePath = literal.Text.starts_with("Prefabs/") && !literal.Text.ends_with('/') && !hasPlaceholder;
    return isTemplatePath ? "template" : nullptr;
}

constexpr const char* CommentStart = "// ";

void AddSourceReferences(const std::string& file, std::vector<AssetReference>& references) {
    std::istringstream lines(ReadFile(file).value_or(""));
    std::string line;
    int lineNumber = 0;
    while (std::getline(lines, line)) {
        lineNumber++;
        const std::string code = line.substr(0, line.find(CommentStart));
        for (const StringLiteral& literal : FindStringLiterals(code)) {
            const char* kind = FindAssetKind(literal);
            if (!kind || !IsWholeValue(literal)) continue;
            AddReference({.Kind = kind, .Name = std::string(literal.Text), .File = file, .Line = lineNumber},
                         references);
        }
    }
}

// Adds references to the texts, the icon and the frames of an ability.
void AddAbilityReferences(const AbilityEntity& ability, std::vector<AssetReference>& references) {
    auto addReference = [&references](const char* kind, const std::string& name) {
        references.push_back({.Kind = kind, .Name = name, .File = "assets/tables/Ability.tsv"});
    };
    const std::string rarityName = GetEnumName(ability.Rarity);
    const std::string keySuffix = "/" + std::to_string(ability.Index);
    addReference("term", AbilityDisplay::GetNameTranslationKey(ability));
    addReference("term", "Ability_Description" + keySuffix);
    addReference("picture", AbilityDisplay::GetIconName(ability));
    addReference("picture", "RarityAbility/" + rarityName);
    addReference("picture", "RarityAbility2/" + rarityName);
    const size_t branchCount = ability.Evolution.empty() ? 0 : Ultimate;
    for (size_t branch = 0; branch < branchCount; branch++) {
        addReference("term", "Evo_Title_" + std::to_string(branch) + keySuffix);
        addReference("term", "Evo_Desc_" + std::to_string(branch) + keySuffix);
    }
}

// Adds references to the descriptions of an ability's ultimate. If the ultimate merges with a support ability, it has a
// description for each of them.
void AddUltimateReferences(const AbilityEntity& ability, std::vector<AssetReference>& references) {
    const std::string descriptionKey = "Ultimate_Desc/" + std::to_string(ability.Index);
    auto addTerm = [&references](const std::string& key) {
        references.push_back({.Kind = "term", .Name = key, .File = "assets/tables/Ability.tsv"});
    };
    if (ability.MergeSkill) {
        for (const AbilityEntity* support : Base::Ability.GetSupportSupremeAbilities(ability.Index))
            addTerm(descriptionKey + "_" + std::to_string(support->Index));
    } else if (ability.Style == AbilityStyle::Attack) {
        // A mode other than the campaign can offer an ultimate without its support ability, so the ultimate needs its
        // own description.
        addTerm(descriptionKey);
    }
}
}  // namespace

std::vector<AssetReference> FindAssetsUsedByTemplates() {
    std::vector<AssetReference> references;
    std::vector<FileError> ignoredErrors;
    for (const char* folder : TemplateFolders)
        for (const std::string& file : ListFiles(folder, ""))
            for (const MarkupLine& line : LoadMarkup(file, ignoredErrors)) AddMarkupReferences(line, references);
    return references;
}

std::vector<AssetReference> FindAssetsUsedInCode() {
    std::vector<AssetReference> references;
    for (const char* folder : {"framework", "save", "services", "panels", "battle", "ui", "modes", "app"})
        for (const std::string& file : ListFiles(folder, "")) AddSourceReferences(file, references);
    return references;
}

std::vector<AssetReference> FindAssetsUsedByDrops() {
    std::vector<LootData> drops{{CurrencyType::Coin, 1}, {CurrencyType::Diamond, 1}, {CurrencyType::Rune, 1}};
    for (LootType dropType : GetEnumValues<LootType>()) drops.emplace_back(dropType);
    std::vector<AssetReference> references;
    for (const LootData& drop : drops) {
        const std::string itemName = Utils::GetItemTemplateName(drop);
        const bool canDrop = !itemName.empty();
        if (canDrop)
            references.push_back({.Kind = "template", .Name = "Prefabs/Item/" + itemName, .File = "save/Loot.cpp"});
    }
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        const bool hasTokens = event.AddToken != nullptr;
        if (hasTokens)
            references.push_back({.Kind = "template",
                                  .Name = "UIItems/UIRewardItem" + GetEnumName(event.Token.Type),
                                  .File = "assets/screens/reward.ui"});
    }
    return references;
}

std::vector<AssetReference> FindAssetsUsedByAbilities() {
    std::vector<AssetReference> references;
    for (const AbilityEntity& ability : Base::Ability) {
        AddAbilityReferences(ability, references);
        AddUltimateReferences(ability, references);
    }
    return references;
}
