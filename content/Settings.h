#pragma once
#include "content/database/Table.h"

// A named value that the code reads with GeneralTable::Get().
struct GeneralEntity {
    std::string Name;
    std::string Value;
    FIELDS(Name, Value)
};

// The native name of a language, such as "Deutsch".
struct LanguageEntity {
    std::string name;  // language code, such as "en"
    std::string Language;
    FIELDS(name, Language)
};

// The background of a zone.
struct BackgroundMapEntity {
    int Zone = 0;
    int MapId = 0;
    FIELDS(Zone, MapId)
};

// The general settings by name. The functions convert a value to the requested type. They return the default if the
// setting does not exist, and throw if the value cannot be converted.
class GeneralTable : public Table<std::string, GeneralEntity> {
public:
    GeneralTable() : Table("General", &GeneralEntity::Name) {}

    // Returns a text, a number, a bool, or a list of these, such as "1, 2, 3".
    template <class T>
    T Get(const std::string& settingName, T defaultValue) const {
        auto* setting = Find(settingName);
        if (setting && !TryParse(setting->Value, defaultValue))
            ThrowInvalidSetting(settingName, GetValueType<T>().Name);
        return defaultValue;
    }
    // Returns a random number from a range, such as "3-7". For integers, both ends are included.
    int GetRandomFromRange(const std::string& rangeSettingName, int defaultValue) const;
    float GetRandomFromRange(const std::string& rangeSettingName, float defaultValue) const;

private:
    [[noreturn]] static void ThrowInvalidSetting(const std::string& settingName, const std::string& expectedType);
    static bool TryParse(const std::string& text, std::string& result);
    static bool TryParse(const std::string& text, int& result);
    static bool TryParse(const std::string& text, float& result);
    static bool TryParse(const std::string& text, bool& result);
    template <class T>
    static bool TryParse(const std::string& text, std::vector<T>& result) {
        result.clear();
        std::string remaining = text + ",";
        for (size_t end; (end = remaining.find(',')) != remaining.npos; remaining.erase(0, end + 1)) {
            T entry{};
            if (!TryParse(remaining.substr(0, end), entry)) return false;
            result.push_back(std::move(entry));
        }
        return true;
    }
    template <class Number>
    Number GetRandomNumberFromRange(const std::string& rangeSettingName, Number defaultValue) const;
};

namespace Base {
extern GeneralTable General;
extern Table<std::string, LanguageEntity> Language;
extern Table<int, BackgroundMapEntity> BackgroundMap;

// Returns the native name of a language, or the language code if the name is unknown.
std::string GetNativeLanguageName(const std::string& languageCode);
}  // namespace Base
