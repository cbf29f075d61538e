#include "engine/device/Translations.h"

#include "engine/base/Files.h"

namespace {
// Parses lines `term = text`. "\n" is a line break, and lines that start with # are comments.
void ParseTexts(std::string_view file, Translations::Texts& texts) {
    while (!file.empty()) {
        std::string_view line = file.substr(0, file.find('\n'));
        file.remove_prefix(std::min(line.size() + 1, file.size()));
        size_t equals = line.find(" = ");
        if (line.starts_with('#') || equals == line.npos) continue;
        std::string text(line.substr(equals + 3));
        size_t lineBreak = text.find("\\n");
        while (lineBreak != text.npos) {
            text.replace(lineBreak, 2, "\n");
            lineBreak = text.find("\\n");
        }
        texts.insert_or_assign(std::string(line.substr(0, equals)), std::move(text));
    }
}

// Whether the term contains words to translate, unlike "{0}/{1}" or "x2".
bool HasWords(std::string_view term) {
    auto areLetters = [](unsigned char a, unsigned char b) { return std::isalpha(a) && std::isalpha(b); };
    return std::ranges::adjacent_find(term, areLetters) != term.end();
}

// Whether the term is a key such as "Wheel/Title", and not an English text such as "Try again".
bool IsKey(std::string_view term) { return term.find_first_of("_/") != term.npos; }
}  // namespace

namespace Translations {
std::set<std::string> GetLanguageCodes() {
    std::set<std::string> codes;
    for (std::string name : ListFiles("assets/texts", ".txt")) {
        name.resize(name.rfind('.'));
        codes.insert(name.substr(name.find_last_of("-/") + 1));
    }
    return codes;
}

Texts LoadTexts(const std::string& languageCode) {
    Texts texts;
    for (auto& path : ListFiles("assets/texts", languageCode + ".txt")) ParseTexts(ReadFile(path).value_or(""), texts);
    return texts;
}

bool RequiresAllTexts(std::string_view languageCode) { return languageCode == "en" || languageCode == "vi"; }

std::string GetLanguagesMissingTerm(std::string_view term) {
    static const std::map<std::string, Texts> textsByCode = [] {
        std::map<std::string, Texts> loadedTexts;
        for (const std::string& code : GetLanguageCodes())
            if (RequiresAllTexts(code)) loadedTexts[code] = LoadTexts(code);
        return loadedTexts;
    }();
    if (!HasWords(term)) return "";
    std::string codes;
    for (auto& [code, languageTexts] : textsByCode)
        if (!languageTexts.contains(term) && (code != "en" || IsKey(term)))
            codes += (codes.empty() ? "" : " and ") + code;
    return codes;
}

std::set<std::string> GetUntranslatedTerms(const std::string& languageCode) {
    std::set<std::string> terms;
    for (const std::string& other : GetLanguageCodes())
        for (auto& [term, text] : LoadTexts(other)) terms.insert(term);
    for (auto& [term, text] : LoadTexts(languageCode)) terms.erase(term);
    return terms;
}
}  // namespace Translations
