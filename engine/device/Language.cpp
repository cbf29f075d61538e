// The current language and its texts. If a text is not translated, players see the English text.
#include "engine/device/Language.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "engine/device/Translations.h"

namespace {
using Translations::Texts;

struct {
    std::string Code = "en";
    Texts TextsByTerm;     // without the English texts that replace missing ones
    int TextRevision = 0;  // how often the language has changed
} current;

// Loads the texts on first use, when the working directory has already been set.
const Texts& GetEnglishTexts() {
    static const Texts texts = Translations::LoadTexts("en");
    return texts;
}

const std::string* FindTextIn(const Texts& textsByTerm, std::string_view term) {
    auto entry = textsByTerm.find(term);
    return entry == textsByTerm.end() ? nullptr : &entry->second;
}

// Finds the text in the current language, or else in English.
const std::string* FindText(std::string_view term) {
    const std::string* translation = FindTextIn(current.TextsByTerm, term);
    return translation ? translation : FindTextIn(GetEnglishTexts(), term);
}
}  // namespace

bool Language::SetCurrent(const std::string& languageCode) {
    const bool isAlreadyCurrent = languageCode == current.Code;
    if (isAlreadyCurrent) return true;

    Texts textsByTerm = Translations::LoadTexts(languageCode);
    if (textsByTerm.empty()) {
        LogError("No texts found for the language " + languageCode);
        return false;
    }
    current.Code = languageCode;
    current.TextsByTerm = std::move(textsByTerm);
    current.TextRevision++;
    On::LanguageChanged.Post();
    return true;
}

void Language::SetAndSave(const std::string& languageCode) {
    if (!SetCurrent(languageCode)) return;
    Preferences::Set("Language", languageCode);
    Preferences::Flush();
}

void Language::RestoreSavedLanguage() {
    if (Preferences::HasKey("Language")) SetCurrent(Preferences::GetText("Language"));
}

void Language::UseFirstSupported(const std::vector<std::string>& languageCodes) {
    std::set<std::string> supported = Translations::GetLanguageCodes();
    auto first = std::ranges::find_if(languageCodes, [&](const std::string& code) { return supported.contains(code); });
    if (first != languageCodes.end()) SetCurrent(*first);
}

const std::string& Language::GetCurrent() { return current.Code; }
int Language::GetTextRevision() { return current.TextRevision; }

// Also returns true if only the English text exists, because players then see this text.
bool Language::HasTranslation(std::string_view term) { return FindText(term); }

std::string Tr(std::string_view term) {
    if (Translations::OnTermRequested) Translations::OnTermRequested(term);  // for tests
    auto* text = FindText(term);
    return text ? *text : std::string(term);
}
