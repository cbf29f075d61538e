// Script commands that give the player the typical progress and equipment for a zone, as calculated by the balance
// checks.
#include <cmath>

#include "app/balance/TypicalHero.h"
#include "content/battle/Hero.h"
#include "content/progression/Upgrade.h"
#include "engine/script/Script.h"
#include "framework/Constant.h"
#include "save/DatasaveManager.h"
#include "save/Tuning.h"
#include "save/player/Artifact.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/run/Zone.h"

namespace {
void CompleteZones(int zoneCount) {
    const int nextZone = std::min(zoneCount, Constant::MaxZone - 1);
    Save::User.CompletedZone.clear();
    Save::User.ZonesWithSeenAbilities().clear();
    for (int zone = 0; zone < zoneCount; zone++) Save::User.CompleteZone(zone);
    for (int zone = 0; zone <= nextZone; zone++) Save::User.MarkAbilitiesAsSeen(zone);
    Save::Zone.SetZone(nextZone);
}

// Returns the rarity of the piece in this slot. The rarities of the pieces differ by at most one level, and their
// average is that of the typical hero. For example, an average of 1.5 gives the rarity 1 to the first three slots and
// the rarity 2 to the others.
RarityEquipment GetRarity(const TypicalHero& typicalHero, int slotIndex) {
    // Added to the average, so that later slots reach the next rarity.
    const double shareOfPreviousSlots = (slotIndex + .5) / TypicalHero::SlotCount;
    return RarityEquipment(int(typicalHero.GetAverageEquipmentRarity() + shareOfPreviousSlots));
}

// Grants a piece for this slot. Each slot gets a piece from another equipment set.
EquipmentSave& GrantPiece(const TypicalHero& typicalHero, int slotIndex) {
    const auto piecesOfAllSets = Base::GetEquipmentForSlot(EquipmentType(slotIndex), Base::EquipmentFilter::Droppable);
    const size_t setIndex = slotIndex % piecesOfAllSets.size();
    return Save::Equipment.Add(
        EquipmentData{.Id = piecesOfAllSets[setIndex]->Id, .Rarity = GetRarity(typicalHero, slotIndex)});
}

void UpgradePiece(EquipmentSave& piece, int desiredLevel) {
    const int level = std::min(desiredLevel, piece.MaxLevel());
    while (piece.Level < level) piece.Upgrade();
}

// Fills as many slots as the typical hero has filled.
void EquipPieces(const TypicalHero& typicalHero) {
    for (int slotIndex = 0; slotIndex < typicalHero.GetEquippedPieceCount(); slotIndex++) {
        EquipmentSave& piece = GrantPiece(typicalHero, slotIndex);
        UpgradePiece(piece, typicalHero.GearLevel);
        Save::Hero.Equip(EquipmentType(slotIndex), piece.Id);
    }
}

SkinSave& GetOrUnlockHero(int heroId) {
    if (SkinSave* ownedHero = Save::Skin.FindHero(heroId)) return *ownedHero;
    return Save::Skin.AddHero(heroId);
}

// Sets the levels and stars directly, because upgrading the hero step by step would cost currencies and copies.
void SelectAndTrainHero(int heroId, const TypicalHero& typicalHero) {
    SkinSave& ownedHero = GetOrUnlockHero(heroId);
    Save::Hero.SetSkin(heroId);
    ownedHero.Level = typicalHero.Level;
    ownedHero.Star = typicalHero.Stars;
    ownedHero.CountLevelUp = typicalHero.Level - typicalHero.Stars * LevelsPerStar;
    ownedHero.Current = int(typicalHero.GetUnspentResources().HeroCopies);  // copies for the next star
}

void GrantArtifacts(const TypicalHero& typicalHero) {
    for (auto& row : Base::Artifact)
        Save::Artifact.Levels()[row.Id] = int(std::lround(typicalHero.GetExpectedArtifactLevel(row)));
    // Each roll raises the price of the next one. `CountCost` is the index of this price in the price list.
    const int lastPriceIndex = int(Tuning().CostCoinArtifact.size()) - 1;
    Save::Artifact.CountCost = std::min(typicalHero.ArtifactRolls, lastPriceIndex);
}

void GrantPet(const TypicalHero& typicalHero) {
    if (auto* pet = typicalHero.FindPet()) Save::Pet.AddPetAndSelectIfNone(pet->Id).Level = typicalHero.PetLevel;
}

// Reads the optional ID of a hero from the script.
int ReadHeroId(ScriptWords& words) {
    const int heroId = words.HasMoreWords() ? int(words.ReadNextNumber()) : 0;
    if (!Base::Hero.Find(heroId)) throw ScriptError{"there is no such hero"};
    return heroId;
}

// Selects the hero `heroId`, and gives the player the levels and the equipment of the typical hero.
void ApplyTypicalHero(const TypicalHero& typicalHero, int heroId, int completedZoneCount) {
    CompleteZones(completedZoneCount);
    EquipPieces(typicalHero);
    SelectAndTrainHero(heroId, typicalHero);
    GrantArtifacts(typicalHero);
    GrantPet(typicalHero);
    Save::Hero.UpdatePower();
    DatasaveManager::Save();
}

void UseTypicalPlayer(ScriptWords& words) {
    const int zone = int(words.ReadNextNumber());
    if (zone < 0 || zone >= Constant::MaxZone) throw ScriptError{"the campaign has no such zone"};
    const int zonesBehind = words.HasMoreWords() ? int(words.ReadNextNumber()) : 0;
    const int zoneOfStrength = std::clamp(zone - zonesBehind, 0, zone);
    const int heroId = ReadHeroId(words);
    ApplyTypicalHero(TypicalHero::CreateForZone(zoneOfStrength), heroId, zone);
}
const ScriptCommand usual("use usual ZONE [BEHIND [HERO]]",
                          "prepares a typical player who has won ZONE zones, with the strength of BEHIND zones "
                          "earlier, and optionally another hero",
                          UseTypicalPlayer, ScriptCommand::NeedsRecords);

void UseVeteranPlayer(ScriptWords& words) {
    const double daysSinceLastZone = words.ReadNextNumber();
    const int heroId = ReadHeroId(words);
    ApplyTypicalHero(TypicalHero::CreateAfterCampaign(daysSinceLastZone), heroId, Constant::MaxZone);
}
const ScriptCommand veteran("use veteran DAYS [HERO]",
                            "prepares a typical player, some days after winning the last zone", UseVeteranPlayer,
                            ScriptCommand::NeedsRecords);
}  // namespace
