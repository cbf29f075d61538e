// Script commands that prepare a typical player, as the balance checks expect for a zone.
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
constexpr int Slots = 6;

void Win(int zones) {
    Save::User.CompletedZone.clear();
    Save::User.UnlockZone.clear();
    for (int won = 0; won < zones; won++) Save::User.CompleteZone(won);
    int next = std::min(zones, Constant::MaxZone - 1);
    for (int seen = 0; seen <= next; seen++) Save::User.UnlockedZone(seen);
    Save::Zone.SetZone(next);
}

// Equips pieces of several sets. Their rarities differ by at most one.
void Dress(const TypicalHero& usual) {
    for (int i = 0; i < usual.GetWornPieceCount(); i++) {
        auto slot = EquipmentType(i);
        auto choice = Base::GetEquipmentForSlot(slot, Base::Pieces::Random);
        auto rarity = RarityEquipment(int(usual.GetAverageRarity() + (i + .5) / Slots));
        EquipmentSave& piece = Save::Equipment.Open(choice[i % choice.size()]->Id, rarity, 0);
        while (piece.Level < std::min(usual.GearLevel, piece.MaxLevel())) piece.Upgrade();
        Save::Hero.Equip(slot, piece.Id);
    }
}

void Raise(int id, const TypicalHero& usual) {
    SkinSave& hero = Save::Skin.Find(id) ? *Save::Skin.Find(id) : Save::Skin.Open(id, true);
    Save::Hero.SetSkin(id);
    hero.Level = usual.Level;
    hero.Star = usual.Stars;
    hero.CountLevelUp = usual.Level - usual.Stars * LevelsPerStar;
    hero.Current = int(usual.GetRemaining().Copies);
}

void GiveArtifactsAndPet(const TypicalHero& usual) {
    for (auto& row : Base::Artifact)
        Save::Artifact.LevelArtifactDic[row.Id] = int(std::lround(usual.GetArtifactLevel(row)));
    Save::Artifact.CountCost = std::min(usual.Rolls, int(Tuning().CostCoinArtifact.size()) - 1);
    if (auto* pet = usual.FindPet()) Save::Pet.Open(pet->Id, false).Level = usual.PetLevel;
}

void Become(const TypicalHero& usual, int zonesWon, ScriptWords& words) {
    int hero = words.HasMore() ? int(words.ReadNumber()) : 0;
    if (!Base::Hero.Find(hero)) throw ScriptError{"there is no such hero"};
    Win(zonesWon);
    Dress(usual);
    Raise(hero, usual);
    GiveArtifactsAndPet(usual);
    Save::Hero.Calculator();
    DatasaveManager::Save();
}

void BecomeUsual(ScriptWords& words) {
    int zone = int(words.ReadNumber());
    if (zone < 0 || zone >= Constant::MaxZone) throw ScriptError{"the campaign has no such zone"};
    int behind = words.HasMore() ? int(words.ReadNumber()) : 0;
    Become(TypicalHero::CreateForZone(std::clamp(zone - behind, 0, zone)), zone, words);
}
const ScriptCommand usual("use usual ZONE [BEHIND [HERO]]",
                          "prepares a typical player who has won ZONE zones, with the strength of BEHIND zones "
                          "earlier, and optionally another hero",
                          BecomeUsual, ScriptCommand::Owned);

const ScriptCommand veteran(
    "use veteran DAYS [HERO]", "prepares a typical player, some days after winning the last zone",
    [](auto& words) {
        double days = words.ReadNumber();
        Become(TypicalHero::CreateAfterLastZone(days), Constant::MaxZone, words);
    },
    ScriptCommand::Owned);
}  // namespace
