// Loads the texts of all languages from assets/texts, and finds missing ones.
#include "engine/device/Translations.h"

#include "engine/base/Files.h"
#include "engine/base/Split.h"

namespace {
constexpr const char* Folder = "assets/texts";

// Parses lines `term = text`. "\n" is a line break, and lines that start with # are comments.
void ParseTexts(std::string_view fileContent, Translations::Texts& texts) {
    constexpr std::string_view separator = " = ";
    while (!fileContent.empty()) {
        const std::string_view line = TakeFirstLine(fileContent);
        const size_t termEnd = line.find(separator);
        const bool isComment = line.starts_with('#');
        if (isComment || termEnd == line.npos) continue;
        const std::string term(line.substr(0, termEnd));
        std::string text(line.substr(termEnd + separator.size()));
        ReplaceAll(text, "\\n", "\n");
        texts.insert_or_assign(term, std::move(text));
    }
}

// Whether the term contains words to translate, unlike "{0}/{1}" or "x2".
bool HasWords(std::string_view term) {
    auto areLetters = [](unsigned char a, unsigned char b) { return std::isalpha(a) && std::isalpha(b); };
    return std::ranges::adjacent_find(term, areLetters) != term.end();
}

// Whether the term is itself the English text, such as "Try again", and not a key such as "Wheel/Title".
bool IsEnglishText(std::string_view term) { return term.find_first_of("_/") == term.npos; }

// Returns the language of a text file, such as "vi" for assets/texts/account-vi.txt.
std::string GetLanguageOfFile(const std::string& path) {
    const std::string pathWithoutExtension = path.substr(0, path.rfind('.'));
    return pathWithoutExtension.substr(pathWithoutExtension.find_last_of("-/") + 1);
}

std::map<std::string, Translations::Texts> LoadLanguagesThatRequireAllTexts() {
    std::map<std::string, Translations::Texts> textsByLanguage;
    for (const std::string& languageCode : Translations::GetLanguageCodes())
        if (Translations::RequiresAllTexts(languageCode))
            textsByLanguage[languageCode] = Translations::LoadTexts(languageCode);
    return textsByLanguage;
}
}  // namespace

namespace Translations {
std::set<std::string> GetLanguageCodes() {
    std::set<std::string> codes;
    for (const std::string& path : ListFiles(Folder, ".txt")) codes.insert(GetLanguageOfFile(path));
    return codes;
}

Texts LoadTexts(const std::string& languageCode) {
    Texts texts;
    for (const std::string& path : ListFiles(Folder, ".txt"))
        if (GetLanguageOfFile(path) == languageCode) ParseTexts(ReadFile(path).value_or(""), texts);
    return texts;
}

// These languages are complete. Others can be added gradually, and show English texts until then.
bool RequiresAllTexts(std::string_view languageCode) { return languageCode == "en" || languageCode == "vi"; }

std::string GetLanguagesMissingTerm(std::string_view term) {
    static const std::map<std::string, Texts> textsByLanguage = LoadLanguagesThatRequireAllTexts();
    const bool needsTranslation = HasWords(term);
    if (!needsTranslation) return "";
    std::string languageList;
    for (auto& [languageCode, texts] : textsByLanguage) {
        const bool hasText = texts.contains(term) || (languageCode == "en" && IsEnglishText(term));
        const std::string_view separator = languageList.empty() ? "" : " and ";
        if (!hasText) languageList.append(separator).append(languageCode);
    }
    return languageList;
}

std::set<std::string> GetUntranslatedTerms(const std::string& languageCode) {
    std::set<std::string> terms;
    for (const std::string& other : GetLanguageCodes())
        for (auto& [term, text] : LoadTexts(other)) terms.insert(term);
    for (auto& [term, text] : LoadTexts(languageCode)) terms.erase(term);
    return terms;
}
}  // namespace Translations
