// Finds the names of assets in the source code, so that the content check can report those that are missing. In the
// line `Sound::Play("coin");`, for example, the text before the string literal shows that "coin" is a sound.
//
// The search reads text instead of running the game, because the game uses many names only in rare situations. If it
// overlooks a name, the game still reports the missing asset as soon as it needs the asset.
#include "app/check/AssetReferences.h"

#include <sstream>

#include "engine/base/Files.h"

namespace {
// If a string literal follows `Prefix` in the source code, it is the name of an asset of this kind. Add a pattern for
// each new function that expects the name of an asset.
struct CodePattern {
    std::string_view Prefix;
    const char* Kind;
};
constexpr CodePattern CodePatterns[] = {
    {"Tr(", "term"},
    {"ShowToast(", "term"},
    {"ShowNotice(", "term"},
    {"SetTerm(", "term"},
    {"ShowError(", "term"},
    {"TextKey = ", "term"},

    {"Sound::Play(", "sound"},
    {"PlayMusic(", "sound"},
    {"Sound = ", "sound"},

    {"Picture::FindOrUsePlaceholder(", "picture"},

    {"Scenes::Load(", "scene"},
    {"LoadScene(", "scene"},
    {"Scene = ", "scene"},

    {"OpenPanel(", "panel"},
    {"FindOrCreatePanel(", "panel"},

    {".ScreenPath = ", "template"},
    {".Lobby = ", "template"},
    {".TopUpPanel = ", "template"},
};

// A string literal in a line of source code, with the code before and after it.
struct StringLiteral {
    std::string_view CodeBefore, Text, CodeAfter;
};

// Finds the text between each pair of quotation marks. An escaped quotation mark (\") also counts as the end of a
// literal, so names of assets behind it may be missed. The code has no such lines.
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

// Whether the literal is the complete name of an asset. Returns false if the code appends something to the literal.
bool IsCompleteName(const StringLiteral& literal) {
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

// Also removes the end of a line whose string literal contains "// ", but no name of an asset does.
std::string RemoveComment(const std::string& codeLine) {
    constexpr const char* commentStart = "// ";
    return codeLine.substr(0, codeLine.find(commentStart));
}

// Adds the assets that are named in a source file.
void AddAssetsNamedInCode(const std::string& file, std::vector<AssetReference>& references) {
    std::istringstream lines(ReadFile(file).value_or(""));
    std::string line;
    int lineNumber = 0;
    while (std::getline(lines, line)) {
        lineNumber++;
        const std::string code = RemoveComment(line);
        for (const StringLiteral& literal : FindStringLiterals(code)) {
            const char* assetKind = FindAssetKind(literal);
            if (!assetKind || !IsCompleteName(literal)) continue;
            references.push_back(
                {.Kind = assetKind, .Name = std::string(literal.Text), .File = file, .Line = lineNumber});
        }
    }
}
}  // namespace

std::vector<AssetReference> FindAssetsUsedInCode() {
    std::vector<AssetReference> references;
    // The folders engine, content and server do not know the game's assets.
    for (const char* folder : {"framework", "save", "services", "panels", "battle", "ui", "modes", "app"})
        for (const std::string& file : ListFiles(folder, "")) AddAssetsNamedInCode(file, references);
    AddTemplatesOfPanels(references);
    return references;
}
