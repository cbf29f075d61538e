// Converts between the texts in the content tables and the values that the game uses.
#include "content/database/CellValidation.h"
#include "engine/base/DateTime.h"

// Looks up only the part before the first dot, so "Stat.number" finds Stat. Without a dot, the
// whole type is used.
const EnumNames* FindEnumeration(const std::string& columnType) {
    return EnumNames::Find(columnType.substr(0, columnType.find('.')));
}

std::string FormatEnumMember(const EnumNames::EnumMember& member, const std::string& columnType) {
    const bool containsNumbers = columnType.ends_with(".number");
    return containsNumbers ? std::to_string(member.Value) : member.Name;
}

std::string ConvertToIsoDate(const std::string& date) {
    const std::vector<std::string> dayMonthYear = Split(date, '/');
    if (dayMonthYear.size() != 3) return "";
    const std::string isoDate = dayMonthYear[2] + "-" + dayMonthYear[1] + "-" + dayMonthYear[0];
    DateTime day;
    // Formatting the day again must give the same text. So "1/2/2024" is rejected even if it can
    // be parsed, because the format writes "01/02/2024".
    const bool isValid = FromText(isoDate, day) && day.ToString("dd/MM/yyyy") == date;
    return isValid ? isoDate : "";
}
