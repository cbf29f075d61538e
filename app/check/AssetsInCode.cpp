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

// Returns the position of the quotation mark that ends a literal. Skips escaped characters, such as \".
size_t FindClosingQuote(std::string_view code, size_t start) {
    for (size_t i = start; i < code.size(); i++) {
        if (code[i] == '\\') i++;
        else if (code[i] == '"') return i;
    }
    return std::string_view::npos;
}

// Returns the string literals in a line of source code, except for those in a comment.
std::vector<StringLiteral> FindStringLiterals(std::string_view line) {
    constexpr std::string_view quoteCharacter = R"('"')";  // a character and not the start of a string
    std::vector<StringLiteral> literals;
    for (size_t i = 0; i < line.size(); i++) {
        const std::string_view rest = line.substr(i);
        if (rest.starts_with("//")) break;
        if (rest.starts_with(quoteCharacter)) i += quoteCharacter.size() - 1;
        else if (rest.starts_with('"')) {
            const size_t end = FindClosingQuote(line, i + 1);
            if (end == std::string_view::npos) break;
            literals.push_back({.CodeBefore = line.substr(0, i),
                                .Text = line.substr(i + 1, end - i - 1),
                                .CodeAfter = line.substr(end + 1)});
            i = end;
        }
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

// Adds the assets that are named in a source file.
void AddAssetsNamedInCode(const std::string& file, std::vector<AssetReference>& references) {
    std::istringstream lines(ReadFile(file).value_or(""));
    std::string line;
    int lineNumber = 0;
    while (std::getline(lines, line)) {
        lineNumber++;
        for (const StringLiteral& literal : FindStringLiterals(line)) {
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
    return references;
}
