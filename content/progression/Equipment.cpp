/*
 * Holds the equipment table, selects pieces from it by slot and source, and converts stats from
 * and to the text in table cells. The selections return pointers into the table, so they are valid
 * only as long as its rows stay in place.
 */
#include "content/progression/Equipment.h"

#include "content/database/Tokens.h"
#include "engine/base/Format.h"

namespace {
bool MatchesFilter(const EquipmentEntity& piece, Base::EquipmentFilter filter) {
    if (filter == Base::EquipmentFilter::Droppable) return piece.CanDropAsLoot();
    if (filter == Base::EquipmentFilter::BannerOnly) return piece.IsOnlyFromGachaBanner();
    return true;
}

// Parses a list such as "5,10,15". Returns an empty list if one of the numbers is invalid.
std::vector<int> ParseNumbers(const std::string& text) {
    std::vector<int> numbers;
    for (const std::string& numberText : Split(text, ',')) {
        int number = 0;
        // One bad number discards the whole list, so "5,x,15" gives an empty list instead of 5 and
        // 15.
        if (!ReadValue(Value(numberText), number)) return {};
        numbers.push_back(number);
    }
    return numbers;
}
}  // namespace

namespace Base {
Table<int, EquipmentEntity> Equipment{"Equipment", &EquipmentEntity::Id};

std::vector<const EquipmentEntity*> GetEquipmentForSlot(EquipmentType slot, EquipmentFilter filter) {
    std::vector<const EquipmentEntity*> pieces;
    for (const EquipmentEntity& piece : Equipment)
        if (piece.Type == slot && MatchesFilter(piece, filter)) pieces.push_back(&piece);
    return pieces;
}

std::vector<const EquipmentEntity*> GetDroppableEquipment() {
    std::vector<const EquipmentEntity*> pieces;
    for (const EquipmentEntity& piece : Equipment)
        if (MatchesFilter(piece, EquipmentFilter::Droppable)) pieces.push_back(&piece);
    return pieces;
}
}  // namespace Base

bool FromText(std::string_view text, StatEntity& result) {
    const Tokens typeAndNumbers(text);
    StatEntity stat{.Value = ParseNumbers(typeAndNumbers[1])};
    // A stat needs a known type and at least one number. An empty list also stands for a parsing
    // error, and `result` keeps its old value in both cases.
    const bool isValid = typeAndNumbers.Read(0, stat.Type) && !stat.Value.empty();
    if (isValid) result = stat;
    return isValid;
}

std::string ToText(const StatEntity& stat) {
    std::string valueList;
    // The comma goes before each number except the first, so an Ability stat with 5 and 10 becomes
    // "Ability;5,10".
    for (int value : stat.Value) valueList += (valueList.empty() ? "" : ",") + std::to_string(value);
    return GetEnumName(stat.Type) + ";" + valueList;
}
