#include "save/RecordList.h"

#include "save/RemoteConfig.h"
#include "save/events/EventDefinition.h"
#include "save/events/EventPeriods.h"
#include "save/events/Tournament.h"
#include "save/player/Artifact.h"
#include "save/player/Chests.h"
#include "save/player/DailyLimits.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Hero.h"
#include "save/player/Offers.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/Tutorial.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "save/quests/Achievement.h"
#include "save/quests/BattlePass.h"
#include "save/quests/Daily.h"
#include "save/quests/Quest.h"
#include "save/quests/Rookie.h"
#include "save/run/Ability.h"
#include "save/run/Zone.h"
#include "save/store/BlackMarket.h"
#include "save/store/GrowthPacks.h"
#include "save/store/IdleReward.h"
#include "save/store/LuckyWheel.h"
#include "save/store/PiggyBank.h"
#include "save/store/PurchaseEvent.h"
#include "save/store/ZonePacks.h"

namespace {
// Returns all records that do not belong to an event.
std::vector<StoredRecord> GetCommonRecords() {
    return {
        RECORD(GeneralSave, General, "General", "General"),
        RECORD(RemoteConfigSave, RemoteConfig, "RemoteConfig", ""),
        RECORD(UserSave, User, "User", "User"),
        RECORD(ZoneSave, Zone, "Zone", "Zone"),
        RECORD(AbilitySave, Ability, "Ability", "Ability"),
        RECORD(EquipmentsSave, Equipment, "Equipments", "Equipment"),
        RECORD(ChestsSave, Chest, "Chests", "Chest"),
        RECORD(HeroSave, Hero, "Hero", "Hero"),
        RECORD(SkinsSave, Skin, "Skins", "Skin"),
        RECORD(OffersSave, Offer, "Offers", "Offer"),
        RECORD(TutorialSave, Tutorial, "Tutorial", "Tutorial"),
        RECORD(DailySave, Daily, "Daily", "Daily"),
        RECORD(QuestSave, Quest, "ProgressQuest", "Quest"),
        RECORD(QuestDailySave, QuestDaily, "Quest Daily", "QuestDaily"),
        RECORD(AchievementSave, Achievement, "Achievement", "Achievement"),
        RECORD(PetsSave, Pet, "Pets", "Pet"),
        RECORD(ArtifactSave, Artifact, "Artifact", "Artifact"),
        RECORD(ZonePacksSave, ZonePack, "ZonePacks", "ZonePackage"),
        RECORD(VipMemberSave, VipMember, "VipMember", "VipMember"),
        RECORD(BlackMarketSave, BlackMarket, "BlackMarket", "BlackMarket"),
        RECORD(RookieSave, Rookie, "Rookie", "Rookie"),
        RECORD(HeroChestSave, HeroChest, "HeroChest", "HeroChest"),
        RECORD(GrowthPacksSave, GrowthPack, "GrowthPack", "GrowthPack"),
        RECORD(TournamentSave, Tournament, "Tournament", "Tournament"),
        RECORD(LuckyWheelSave, LuckyWheel, "LuckyWheel", "LuckyWheel"),
        RECORD(BonusEnergyCollectionSave, BonusEnergy, "BonusEnergy", "BonusEnergy"),
        RECORD(DailyGiftSave, DailyGift, "DailyGift", "DailyGift"),
        RECORD(IdleRewardCollectionSave, IdleReward, "IdleReward", "IdleReward"),
        RECORD(QuickClaimDoubleCollectionSave, QuickClaimDouble, "DoubleQuickClaim", "DoubleQuickClaim"),
        RECORD(DailyGemCollectionSave, DailyGem, "DailyGemADS", "GemDailyCollectionSave"),
        RECORD(DailyCoinCollectionSave, DailyCoin, "DailyCoinADS", "DailyCoin"),
        RECORD(NewVipMemberSave, NewVipMember, "NewVipMember", "NewVipMember"),
        RECORD(PiggyBankCollectionSave, PiggyBank, "PiggyBank", "PiggyBank"),
        RECORD(PurchaseEventSave, PurchaseEventSave, "PurchaseEvent", "PurchaseEvent"),
        RECORD(TurnsSave, Turns, "Turns", "Turns"),
    };
}
std::vector<StoredRecord> CreateRecordList() {
    std::vector<StoredRecord> records = GetCommonRecords();
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        std::ranges::copy(event.PeriodRecords, std::back_inserter(records));
        std::ranges::copy(event.PersistentRecords, std::back_inserter(records));
    }
    return records;
}
}  // namespace

const std::vector<StoredRecord>& GetAllRecords() {
    static const std::vector<StoredRecord> records = CreateRecordList();
    return records;
}

const StoredRecord* FindRecord(std::string_view name) {
    auto found = std::ranges::find(GetAllRecords(), name, &StoredRecord::Name);
    return found == GetAllRecords().end() ? nullptr : &*found;
}
