// The sets of gear. Several worn pieces of the same set give a bonus.
#include "engine/device/Language.h"
#include "save/Tuning.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"
#include "save/player/Strength.h"

namespace {
// Returns the numbers in the description of each set bonus, by set and number of pieces. Reads them anew at each call,
// because test scripts can change tuning values.
std::map<std::string, Value::List> GetNumbersInDescriptions() {
    const GameConfig& tuning = Tuning();
    // The tuning value holds only the extra percentage, while the description gets the total: 50
    // becomes 150.
    const float totalFireDamagePercent = 100 + tuning.Iron6_FireDmgMul;
    return {
        {"Iron_4", {tuning.Iron4_IncreaseCritDmg}},
        {"Iron_6", {totalFireDamagePercent}},
        {"Wukong_4", {tuning.Wukong4_IncreaseRateCrit}},
        {"Wukong_6", {tuning.Wukong6_IncreaseCritChanceAffect, tuning.Wukong6_TimeNotGetDmgAffect}},
        {"Super_4", {tuning.Super4_IncreaseDmg}},
        {"Super_6", {tuning.Super6_TimeNotMoveAffect}},
        {"Captain_4", {tuning.Captain4_IncreaseCritDmg}},
        {"Swat_4", {tuning.Swat4_IncreaseHP}},
        {"Swat_6", {tuning.Swat6_BoxHitDmgMul, tuning.Swat6_BoxIncreaseSpeedMul}},
        {"Thor_2", {tuning.Thor2_IncreaseLightingTarget}},
        {"Thor_4", {tuning.Thor4_IncreaseCritDmg}},
        {"Thor_6", {tuning.Thor6_AmountHpLoss, tuning.Thor6_AmountDmgIncrease}},
        {"Bat_2", {tuning.Bat2_IncreaseMeteorite}},
        {"Bat_4", {tuning.Bat4_IncreaseRateCrit}},
        {"Bat_6", {tuning.Bat6_AmountEnemyDefeat, tuning.Bat6_AmountHeal}},
    };
}
}  // namespace

// Walks the hero's worn slots on every call, so the count follows each change of equipment. An ID
// without a piece, a piece without a table row and a piece below Epic rarity do not count.
int SetEquipmentUtils::CountWornPieces(SetEquipmentType set) {
    constexpr RarityEquipment minRarityForSets = RarityEquipment::Epic;
    int pieceCount = 0;
    for (auto& [slot, equipmentId] : Save::Hero.Equipments) {
        const EquipmentSave* equipment = Save::Equipment.FindEquipment(equipmentId);
        const EquipmentEntity* tableRow = equipment ? equipment->FindTableRow() : nullptr;
        const bool belongsToSet = tableRow && tableRow->SetEquipment == set;
        // A set match implies a table row and thus a piece, so `equipment` is not null here.
        if (belongsToSet && equipment->Rarity >= minRarityForSets) pieceCount++;
    }
    return pieceCount;
}

// The threshold is a minimum: five or six pieces keep the same bonus, three give 0.
float SetEquipmentUtils::GetFourPieceBonus(SetEquipmentType set, float bonus) {
    constexpr int requiredPieces = 4;
    return CountWornPieces(set) >= requiredPieces ? bonus : 0;
}

float SetEquipmentUtils::GetSetBonus(Stat stat) {
    constexpr float percent = 100;
    if (stat == Stat::PerDmg) return GetFourPieceBonus(SetEquipmentType::Super, Tuning().Super4_IncreaseDmg) / percent;
    if (stat == Stat::PerHp) return GetFourPieceBonus(SetEquipmentType::Swat, Tuning().Swat4_IncreaseHP) / percent;
    return 0;
}

std::string SetEquipmentUtils::GetDescriptionSetEquipment(SetEquipmentType set, int pieceCount) {
    // The same name, such as `Thor_6`, selects both the translation and the numbers, so the keys
    // of the map must match the enum names.
    const std::string bonusName = Format("{0}_{1}", GetEnumName(set), pieceCount);
    const std::string description = Tr("SetEquipment/" + bonusName);
    // A bonus without an entry gets an empty list from operator[]. The temporary map lives until
    // the end of this statement, long enough for the call.
    return FormatText(description, GetNumbersInDescriptions()[bonusName]);
}
