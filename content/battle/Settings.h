#pragma once
#include "content/database/Table.h"

// A setting by name.
struct GeneralEntity {
    std::string Name;
    std::string Value;
    FIELDS(Name, Value)
};

// How a language calls itself.
struct LanguageEntity {
    std::string name;  // its code: "en"
    std::string Language;
    FIELDS(name, Language)
};

// The background of a zone.
struct BackgroundMapEntity {
    int Zone = 0;
    int MapId = 0;
    FIELDS(Zone, MapId)
};

// Settings by name, read in whatever form is asked for.
class GeneralTable : public Table<std::string, GeneralEntity> {
public:
    GeneralTable() : Table("General", &GeneralEntity::Name) {}

    // The setting as a text, a number, true or false, or a list of these ("1, 2, 3"); the default where there is no
    // setting of that name. What stands there must fit.
    template <class T>
    T Get(const std::string& name, T otherwise) const {
        constexpr bool isText = std::same_as<T, std::string> || std::same_as<T, std::vector<std::string>>;
        auto* setting = Find(name);
        if (setting && !ReadValue(::Value(isText ? setting->Value : Plain(setting->Value)), otherwise))
            throw std::invalid_argument("the setting " + name + " is no " + TypeOf<T>().Name);
        return otherwise;
    }

private:
    // Without blanks, in small letters.
    static std::string Plain(std::string text);
};

namespace Base {
extern GeneralTable General;
extern Table<std::string, LanguageEntity> Language;
extern Table<int, BackgroundMapEntity> BackgroundMap;

// How the language of this code calls itself; the code where no row says so.
std::string LanguageName(const std::string& code);
}  // namespace Base
