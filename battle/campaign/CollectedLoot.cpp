// What the player gets for items that the hero collects in a campaign battle. The run stores coins, equipment and event
// items until its end. Items without a case only affect the hero, see Boosts.cpp.
#include "battle/campaign/MainGameManager.h"
#include "battle/map/Pickup.h"
#include "engine/sound/Sound.h"
#include "save/Loot.h"
#include "save/run/Zone.h"

void MainGameManager::OnLootCollected(Player& collector, const LootData& loot) {
    switch (loot.Type) {
        case LootType::Currency:
            Live::Zone.IncreaseCurrency(collector.AddLuckBonus(*loot.AsCurrency()));
            break;
        case LootType::Equipment:
            Live::Zone.AddEquipment(loot);
            break;
        case LootType::Exp1:
        case LootType::Exp2:
        case LootType::Exp3:
            collector.GainExp(Utils::GetExpByType(loot.Type));
            break;
        case LootType::Magnet:
            Pickups::GetCurrent()->AttractAllExpOrbs(collector);
            Sound::Play("magnet");
            break;
        case LootType::Pumpkin:
            Live::Zone.AddPumpkin(int(loot.GetIdOrAmount()));
            break;
        case LootType::ChristmasBox:
            Live::Zone.AddChristmasBox(int(loot.GetIdOrAmount()));
            break;
        case LootType::MedalHeroMode:
            Live::Zone.AddHeroMedal(int(loot.GetIdOrAmount()));
            break;
        default:
            break;
    }
}
