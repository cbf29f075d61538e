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
constexpr int SlotCount = 6;

void CompleteZones(int zones) {
    Save::User.CompletedZone.clear();
    Save::User.UnlockZone.clear();
    for (int i = 0; i < zones; i++) Save::User.CompleteZone(i);
    int next = std::min(zones, Constant::MaxZone - 1);
    for (int i = 0; i <= next; i++) Save::User.UnlockedZone(i);
    Save::Zone.SetZone(next);
}

// Equips one piece in each slot, from several equipment sets. The rarities of the pieces differ by at most one level.
void EquipPieces(const TypicalHero& typicalHero) {
    for (int i = 0; i < typicalHero.GetEquippedPieceCount(); i++) {
        auto slot = EquipmentType(i);
        auto candidates = Base::GetEquipmentForSlot(slot, Base::EquipmentFilter::Droppable);
        auto rarity = RarityEquipment(int(typicalHero.GetAverageEquipmentRarity() + (i + .5) / SlotCount));
        EquipmentSave& piece = Save::Equipment.Open(candidates[i % candidates.size()]->Id, rarity, 0);
        while (piece.Level < std::min(typicalHero.GearLevel, piece.MaxLevel())) piece.Upgrade();
        Save::Hero.Equip(slot, piece.Id);
    }
}

void TrainHero(int id, const TypicalHero& typicalHero) {
    SkinSave& hero = Save::Skin.FindHero(id) ? *Save::Skin.FindHero(id) : Save::Skin.Open(id, true);
    Save::Hero.SetSkin(id);
    hero.Level = typicalHero.Level;
    hero.Star = typicalHero.Stars;
    hero.CountLevelUp = typicalHero.Level - typicalHero.Stars * LevelsPerStar;
    hero.Current = int(typicalHero.GetUnspentResources().HeroCopies);
}

void GiveArtifactsAndPet(const TypicalHero& typicalHero) {
    for (auto& row : Base::Artifact)
        Save::Artifact.LevelArtifactDic[row.Id] = int(std::lround(typicalHero.GetAverageArtifactLevel(row)));
    Save::Artifact.CountCost = std::min(typicalHero.ArtifactRolls, int(Tuning().CostCoinArtifact.size()) - 1);
    if (auto* pet = typicalHero.FindPet()) Save::Pet.Open(pet->Id, false).Level = typicalHero.PetLevel;
}

void ApplyTypicalHero(const TypicalHero& typicalHero, int zonesWon, ScriptWords& words) {
    int hero = words.HasMoreWords() ? int(words.ReadNumber()) : 0;
    if (!Base::Hero.Find(hero)) throw ScriptError{"there is no such hero"};
    CompleteZones(zonesWon);
    EquipPieces(typicalHero);
    TrainHero(hero, typicalHero);
    GiveArtifactsAndPet(typicalHero);
    Save::Hero.Calculator();
    DatasaveManager::Save();
}

void UseTypicalPlayer(ScriptWords& words) {
    int zone = int(words.ReadNumber());
    if (zone < 0 || zone >= Constant::MaxZone) throw ScriptError{"the campaign has no such zone"};
    int zonesBehind = words.HasMoreWords() ? int(words.ReadNumber()) : 0;
    ApplyTypicalHero(TypicalHero::CreateForZone(std::clamp(zone - zonesBehind, 0, zone)), zone, words);
}
const ScriptCommand usual("use usual ZONE [BEHIND [HERO]]",
                          "prepares a typical player who has won ZONE zones, with the strength of BEHIND zones "
                          "earlier, and optionally another hero",
                          UseTypicalPlayer, ScriptCommand::NeedsRecords);

const ScriptCommand veteran(
    "use veteran DAYS [HERO]", "prepares a typical player, some days after winning the last zone",
    [](auto& words) {
        double days = words.ReadNumber();
        ApplyTypicalHero(TypicalHero::CreateAfterCampaign(days), Constant::MaxZone, words);
    },
    ScriptCommand::NeedsRecords);
}  // namespace
