/*
 * Turns a cell's text into the table, column and value that identify the row it refers to.
 * ParseCellReference() chooses a function by the column type, and that function parses the text
 * and looks at the type of the result. Text that cannot be parsed gives the same empty result as
 * text that refers to no row, so callers cannot tell these cases apart.
 */
#include "content/database/CellValidation.h"

#include "content/Receive.h"
#include "content/Stats.h"
#include "content/battle/Zone.h"
#include "content/progression/Equipment.h"

namespace {
CellReference GetReferenceToId(const std::string& tableName, int64_t id) {
    return {.Table = tableName, .Column = "Id", .Value = std::to_string(id)};
}

std::optional<CellReference> FindRewardReference(const std::string& rewardText) {
    LootData reward;
    if (!FromText(rewardText, reward)) return std::nullopt;
    if (reward.Type == LootType::Hero) return GetReferenceToId("Hero", reward.GetIdOrAmount());
    if (reward.Type == LootType::Pet) return GetReferenceToId("Pet", reward.GetIdOrAmount());
    const EquipmentData* piece = reward.AsEquipment();
    // AnyPiece stands for no particular piece of equipment, so there is no row to refer to.
    const bool isSpecificPiece = piece && piece->Id != AnyPiece;
    if (isSpecificPiece) return GetReferenceToId("Equipment", piece->Id);
    return std::nullopt;
}

std::optional<CellReference> FindProductReference(const std::string& costText) {
    ReceiveData cost;
    // The order matters: the type is only read after the text was parsed successfully.
    const bool isSoldForMoney = FromText(costText, cost) && cost.Type == ReceiveType::Purchase;
    if (!isSoldForMoney) return std::nullopt;
    return CellReference{.Table = "Product", .Column = "Id", .Value = cost.Product};
}

std::optional<CellReference> FindBossReference(const std::string& missionText) {
    MissionEntity mission;
    const bool hasBoss = FromText(missionText, mission) && mission.Type == MissionType::KillBoss;
    if (!hasBoss) return std::nullopt;
    return GetReferenceToId("Enemy", mission.Boss);
}

std::optional<CellReference> FindAbilityReference(const std::string& statText) {
    StatData stat;
    const bool containsAbility = FromText(statText, stat) && stat.Type == Stat::Ability;
    if (!containsAbility) return std::nullopt;
    // For this stat, the value is the index of an ability. The cast makes the text a whole number,
    // such as "3", without decimals.
    return CellReference{.Table = "Ability", .Column = "Index", .Value = std::to_string(int(stat.Value))};
}
}  // namespace

std::optional<CellReference> ParseCellReference(const std::string& columnType, const std::string& cellText) {
    if (columnType == "loot") return FindRewardReference(cellText);
    if (columnType == "receive") return FindProductReference(cellText);
    if (columnType == "mission") return FindBossReference(cellText);
    if (columnType == "stat") return FindAbilityReference(cellText);
    return std::nullopt;
}
