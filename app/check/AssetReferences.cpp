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
    if (reference.Kind == "panel") references.push_back({"template", reference.Name, reference.File, reference.Line});
}

void AddReferences(const MarkupLine& line, std::vector<AssetReference>& references) {
    for (auto& word : line.Words) {
        if (word.Kind == MarkupWord::TranslatableText) references.push_back({"term", word.Text, line.File, line.Line});
        for (auto& [key, value] : word.Arguments) {
            if (value.empty() || value.starts_with('$')) continue;
            if (key == "sound" || key.ends_with("Sound")) references.push_back({"sound", value, line.File, line.Line});
            if (key.ends_with("Term")) references.push_back({"term", value, line.File, line.Line});
            if (key == "opens") AddReference({"panel", value, line.File, line.Line}, references);
        }
    }
    for (auto& child : line.Children) AddReferences(child, references);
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

// Returns the kind of asset that the string literal `text` refers to, or nullptr if it refers to no asset. `before` is
// the code in front of the literal.
const char* FindAssetKind(std::string_view before, std::string_view text) {
    for (auto& pattern : CodePatterns)
        if (before.ends_with(pattern.Prefix)) return pattern.Kind;
    bool isPath = text.starts_with("Prefabs/") && !text.ends_with('/') && text.find('{') == text.npos;
    return isPath ? "template" : nullptr;
}

void AddReferences(std::string_view code, const std::string& file, int line, std::vector<AssetReference>& references) {
    code = code.substr(0, code.find("// "));
    size_t openingQuote = code.find('"');
    while (openingQuote != code.npos) {
        size_t closingQuote = code.find('"', openingQuote + 1);
        if (closingQuote == code.npos) return;
        std::string_view text = code.substr(openingQuote + 1, closingQuote - openingQuote - 1);
        std::string_view codeAfterText = code.substr(closingQuote + 1);
        bool isWholeName = codeAfterText.find_first_of(",;)}") == 0 && text.find('\\') == text.npos;
        const char* kind = FindAssetKind(code.substr(0, openingQuote), text);
        if (kind && isWholeName && !text.empty()) AddReference({kind, std::string(text), file, line}, references);
        openingQuote = code.find('"', closingQuote + 1);
    }
}

void AddSourceReferences(const std::string& file, std::vector<AssetReference>& references) {
    std::istringstream lines(ReadFile(file).value_or(""));
    std::string code;
    for (int line = 1; std::getline(lines, code); line++) AddReferences(code, file, line, references);
}
}  // namespace

std::vector<AssetReference> FindAssetsUsedByTemplates() {
    std::vector<AssetReference> references;
    std::vector<FileError> ignoredErrors;
    for (const char* folder : TemplateFolders)
        for (auto& file : ListFiles(folder, ""))
            for (auto& line : LoadMarkup(file, ignoredErrors)) AddReferences(line, references);
    return references;
}

std::vector<AssetReference> FindAssetsUsedInCode() {
    std::vector<AssetReference> references;
    for (const char* folder : {"framework", "save", "services", "panels", "battle", "ui", "modes", "app"})
        for (auto& file : ListFiles(folder, "")) AddSourceReferences(file, references);
    return references;
}

std::vector<AssetReference> FindAssetsUsedByDrops() {
    std::vector<LootData> drops{{CurrencyType::Coin, 1}, {CurrencyType::Diamond, 1}, {CurrencyType::Rune, 1}};
    for (LootType kind : GetEnumValues<LootType>()) drops.emplace_back(kind);
    std::vector<AssetReference> references;
    for (auto& drop : drops)
        if (std::string name = Utils::GetDroppedItemName(drop); !name.empty())
            references.push_back({"template", "Prefabs/Item/" + name, "save/Loot.cpp"});
    for (const EventDefinition& event : EventDefinition::GetAll())
        if (event.AddToken)
            references.push_back(
                {"template", "UIItems/UIRewardItem" + GetEnumName(event.Token.Type), "assets/screens/reward.ui"});
    return references;
}

std::vector<AssetReference> FindAssetsUsedByAbilities() {
    std::vector<AssetReference> references;
    auto add = [&references](const char* kind, const std::string& name) {
        references.push_back({kind, name, "assets/tables/Ability.tsv"});
    };
    for (const AbilityEntity& ability : Base::Ability) {
        std::string index = "/" + std::to_string(ability.Index);
        add("term", AbilityDisplay::GetNameTranslationKey(ability));
        add("term", "Ability_Description" + index);
        add("picture", AbilityDisplay::GetIconName(ability));
        for (const char* frames : {"RarityAbility/", "RarityAbility2/"})
            add("picture", frames + GetEnumName(ability.Rarity));
        for (size_t branch = 0; branch < Ultimate && !ability.Evolution.empty(); branch++) {
            add("term", "Evo_Title_" + std::to_string(branch) + index);
            add("term", "Evo_Desc_" + std::to_string(branch) + index);
        }
        // A mode other than the campaign can offer an ultimate without its support ability, so the ultimate needs its
        // own description.
        if (ability.Style == AbilityStyle::Attack && !ability.MergeSkill) add("term", "Ultimate_Desc" + index);
        if (ability.MergeSkill)
            for (const AbilityEntity* helper : Base::Ability.GetSupportSupremeAbilities(ability.Index))
                add("term", "Ultimate_Desc" + index + "_" + std::to_string(helper->Index));
    }
    return references;
}
