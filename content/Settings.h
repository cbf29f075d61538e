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

// Settings by name, read in whatever form is asked for. The default stands in where there is no setting of that name;
// one that does not fit is thrown.
class GeneralTable : public Table<std::string, GeneralEntity> {
public:
    GeneralTable() : Table("General", &GeneralEntity::Name) {}

    // A text, a number, true or false, or a list of these: "1, 2, 3".
    template <class T>
    T Get(const std::string& name, T otherwise) const {
        auto* setting = Find(name);
        if (setting && !Read(setting->Value, otherwise)) Refuse(name, TypeOf<T>().Name);
        return otherwise;
    }
    // A number drawn from a range such as "3-7". A whole one can be either end.
    int Draw(const std::string& name, int otherwise) const;
    float Draw(const std::string& name, float otherwise) const;

private:
    [[noreturn]] static void Refuse(const std::string& name, const std::string& kind);
    static bool Read(const std::string& text, std::string& to);
    static bool Read(const std::string& text, int& to);
    static bool Read(const std::string& text, float& to);
    static bool Read(const std::string& text, bool& to);
    template <class T>
    static bool Read(const std::string& text, std::vector<T>& to) {
        to.clear();
        std::string rest = text + ",";
        for (size_t end; (end = rest.find(',')) != rest.npos; rest.erase(0, end + 1)) {
            T entry{};
            if (!Read(rest.substr(0, end), entry)) return false;
            to.push_back(std::move(entry));
        }
        return true;
    }
    template <class Number>
    Number DrawFrom(const std::string& name, Number otherwise) const;
};

namespace Base {
extern GeneralTable General;
extern Table<std::string, LanguageEntity> Language;
extern Table<int, BackgroundMapEntity> BackgroundMap;

// How the language of this code calls itself; the code where no row says so.
std::string LanguageName(const std::string& code);
}  // namespace Base
