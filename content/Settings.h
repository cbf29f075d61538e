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
    T Get(const std::string& name, T defaultValue) const {
        auto* setting = Find(name);
        if (setting && !Parse(setting->Value, defaultValue)) ThrowInvalidSetting(name, TypeOf<T>().Name);
        return defaultValue;
    }
    // A number drawn from a range such as "3-7". A whole one can be either end.
    int DrawFromRange(const std::string& name, int defaultValue) const;
    float DrawFromRange(const std::string& name, float defaultValue) const;

private:
    [[noreturn]] static void ThrowInvalidSetting(const std::string& name, const std::string& kind);
    static bool Parse(const std::string& text, std::string& result);
    static bool Parse(const std::string& text, int& result);
    static bool Parse(const std::string& text, float& result);
    static bool Parse(const std::string& text, bool& result);
    template <class T>
    static bool Parse(const std::string& text, std::vector<T>& result) {
        result.clear();
        std::string rest = text + ",";
        for (size_t end; (end = rest.find(',')) != rest.npos; rest.erase(0, end + 1)) {
            T entry{};
            if (!Parse(rest.substr(0, end), entry)) return false;
            result.push_back(std::move(entry));
        }
        return true;
    }
    template <class Number>
    Number DrawFrom(const std::string& name, Number defaultValue) const;
};

namespace Base {
extern GeneralTable General;
extern Table<std::string, LanguageEntity> Language;
extern Table<int, BackgroundMapEntity> BackgroundMap;

// How the language of this code calls itself; the code where no row says so.
std::string GetLanguageName(const std::string& code);
}  // namespace Base
