// The pieces of gear that the player owns. New pieces get random bonus stats.
#include "save/player/Equipments.h"

#include "content/progression/Rarity.h"
#include "framework/Draws.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/UpdateOnce.h"

using enum RarityEquipment;

EquipmentsSave Save::Equipment;

namespace {
StatSave DrawBonusStat(const std::vector<StatEntity>& possibleStats) {
    const int statIndex = MathExtension::RandomIndex(possibleStats, GetPurchaseRandomStream());
    // The second draw depends on the first, because each stat has its own list of values.
    const int valueIndex = MathExtension::RandomIndex(possibleStats.at(statIndex).Value, GetPurchaseRandomStream());
    return {.IndexStat = statIndex, .IndexValue = valueIndex};
}

std::vector<StatSave> DrawBonusStats(const EquipmentEntity& tableRow, int bonusCount) {
    std::vector<StatSave> bonuses;
    // The bonus at position i comes from list i of the table row. Its indices are later looked up
    // in that same list, so the order of the bonuses must not change.
    for (int i = 0; i < bonusCount; i++) bonuses.push_back(DrawBonusStat(tableRow.Bonus(i)));
    return bonuses;
}

void ReplaceRarities(std::map<int, EquipmentSave>& pieces,
                     const std::map<RarityEquipment, RarityEquipment>& newRarities) {
    // Looks up each piece once, so replacements in the same map do not chain.
    for (auto& [id, piece] : pieces)
        if (auto* newRarity = FindValue(newRarities, piece.Rarity)) piece.Rarity = *newRarity;
}
}  // namespace

EquipmentSave& EquipmentsSave::GrantNewPiece(int tableRowId, RarityEquipment rarity, int level, bool isSuper) {
    EquipmentSave& newPiece = CreateEquipment(tableRowId, rarity, level, isSuper);
    Save::MarkRecordsChanged();
    // Posted after the piece is stored, so that listeners can find it by its ID.
    On::OpenEquip.Post(newPiece.Id);
    return newPiece;
}

EquipmentSave& EquipmentsSave::CreateEquipment(int tableRowId, RarityEquipment rarity, int level, bool isSuper) {
    const int bonusCount = Base::Rarity[rarity].Amount;
    EquipmentSave newPiece{.Id = NextId(), .Index = tableRowId, .Rarity = rarity, .Super = isSuper};
    // MaxLevel() depends on the rarity, which must therefore be set first, and UpdatePower() below
    // needs the final level. With a maximum of 30, a requested level of 50 becomes 30.
    newPiece.Level = std::min(level, newPiece.MaxLevel());
    newPiece.Bonus = DrawBonusStats(Base::Equipment[tableRowId], bonusCount);
    newPiece.UpdatePower();
    SetNextId(newPiece.Id + 1);
    // Adding other pieces to a std::map does not move this one, so the returned reference stays
    // valid until the piece is removed.
    EquipmentSave& storedPiece = Pieces()[newPiece.Id];
    storedPiece = newPiece;
    MissionManager::CountRarityForRookieEvent(rarity);
    return storedPiece;
}

EquipmentSave* EquipmentsSave::FindEquipment(int equipmentId) { return FindValue(Pieces(), equipmentId); }

void EquipmentsSave::UpdatePower() {
    for (auto& [id, piece] : Pieces()) piece.UpdatePower();
}

void EquipmentsSave::BringUpToDate() {
    if (!Pieces().empty()) {
        // The map is sorted by ID, so its last key is the highest. If the stored next ID is 5 but
        // a piece has ID 9, the next one becomes 10; otherwise new pieces could overwrite existing
        // ones.
        const int highestId = Pieces().rbegin()->first;
        SetNextId(std::max(NextId(), highestId + 1));
    }
    // These versions of the game renamed or merged some rarities.
    ChangeOnceAfterUpdate("1.5.3", [this] { ReplaceRarities(Pieces(), {{Common, Uncommon}}); });
    ChangeOnceAfterUpdate("2.1.0", [this] { ReplaceRarities(Pieces(), {{Epic1, Ancient}, {Epic2, Legendary}}); });
    // Must follow the rarity changes, because the level is limited by the maximum for the new
    // rarity.
    for (auto& [id, piece] : Pieces()) piece.AdaptToTables();
}
