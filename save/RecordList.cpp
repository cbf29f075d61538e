// The list of all records that the game saves. `RECORD(SkinsSave, Skin, …)` describes the variable `Save::Skin`, which
// has the class SkinsSave. `StorageKey` is its name in the storage of the device, and `CloudName` its name in the cloud
// save. A record without a `CloudName` stays on the device. Saved games contain all of these names, so they must never
// change, even if they look arbitrary.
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
#include "save/player/HeroChest.h"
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
    // The position of an entry sets when its record is loaded, repaired and reset. A record whose
    // BringUpToDate() reads another record finds it already repaired only if the other one stands
    // earlier, so check such dependencies before moving a line. The three names of an entry can
    // differ: `Save::Quest` is "ProgressQuest" on the device but "Quest" in the cloud, so none of
    // them can be derived from another. RemoteConfig is the only entry here without a `CloudName`.
    return {
        RECORD(GeneralSave, General, .StorageKey = "General", .CloudName = "General"),
        RECORD(RemoteConfigSave, RemoteConfig, .StorageKey = "RemoteConfig"),
        RECORD(UserSave, User, .StorageKey = "User", .CloudName = "User"),
        RECORD(ZoneSave, Zone, .StorageKey = "Zone", .CloudName = "Zone"),
        RECORD(AbilitySave, Ability, .StorageKey = "Ability", .CloudName = "Ability"),
        RECORD(EquipmentsSave, Equipment, .StorageKey = "Equipments", .CloudName = "Equipment"),
        RECORD(ChestsSave, Chest, .StorageKey = "Chests", .CloudName = "Chest"),
        RECORD(HeroSave, Hero, .StorageKey = "Hero", .CloudName = "Hero"),
        RECORD(SkinsSave, Skin, .StorageKey = "Skins", .CloudName = "Skin"),
        RECORD(OffersSave, Offer, .StorageKey = "Offers", .CloudName = "Offer"),
        RECORD(TutorialSave, Tutorial, .StorageKey = "Tutorial", .CloudName = "Tutorial"),
        RECORD(DailySave, Daily, .StorageKey = "Daily", .CloudName = "Daily"),
        RECORD(QuestSave, Quest, .StorageKey = "ProgressQuest", .CloudName = "Quest"),
        RECORD(QuestDailySave, QuestDaily, .StorageKey = "Quest Daily", .CloudName = "QuestDaily"),
        RECORD(AchievementSave, Achievement, .StorageKey = "Achievement", .CloudName = "Achievement"),
        RECORD(PetsSave, Pet, .StorageKey = "Pets", .CloudName = "Pet"),
        RECORD(ArtifactSave, Artifact, .StorageKey = "Artifact", .CloudName = "Artifact"),
        RECORD(ZonePacksSave, ZonePack, .StorageKey = "ZonePacks", .CloudName = "ZonePackage"),
        RECORD(VipMemberSave, VipMember, .StorageKey = "VipMember", .CloudName = "VipMember"),
        RECORD(BlackMarketSave, BlackMarket, .StorageKey = "BlackMarket", .CloudName = "BlackMarket"),
        RECORD(RookieSave, Rookie, .StorageKey = "Rookie", .CloudName = "Rookie"),
        RECORD(HeroChestSave, HeroChest, .StorageKey = "HeroChest", .CloudName = "HeroChest"),
        RECORD(GrowthPacksSave, GrowthPack, .StorageKey = "GrowthPack", .CloudName = "GrowthPack"),
        RECORD(TournamentSave, Tournament, .StorageKey = "Tournament", .CloudName = "Tournament"),
        RECORD(LuckyWheelSave, LuckyWheel, .StorageKey = "LuckyWheel", .CloudName = "LuckyWheel"),
        RECORD(BonusEnergyCollectionSave, BonusEnergy, .StorageKey = "BonusEnergy", .CloudName = "BonusEnergy"),
        RECORD(DailyGiftSave, DailyGift, .StorageKey = "DailyGift", .CloudName = "DailyGift"),
        RECORD(IdleRewardCollectionSave, IdleReward, .StorageKey = "IdleReward", .CloudName = "IdleReward"),
        RECORD(QuickClaimDoubleCollectionSave, QuickClaimDouble, .StorageKey = "DoubleQuickClaim",
               .CloudName = "DoubleQuickClaim"),
        RECORD(DailyGemCollectionSave, DailyGem, .StorageKey = "DailyGemADS", .CloudName = "GemDailyCollectionSave"),
        RECORD(DailyCoinCollectionSave, DailyCoin, .StorageKey = "DailyCoinADS", .CloudName = "DailyCoin"),
        RECORD(NewVipMemberSave, NewVipMember, .StorageKey = "NewVipMember", .CloudName = "NewVipMember"),
        RECORD(PiggyBankCollectionSave, PiggyBank, .StorageKey = "PiggyBank", .CloudName = "PiggyBank"),
        RECORD(PurchaseEventSave, PurchaseEventSave, .StorageKey = "PurchaseEvent", .CloudName = "PurchaseEvent"),
        RECORD(TurnsSave, Turns, .StorageKey = "Turns", .CloudName = "Turns"),
    };
}

// Puts the common records first and appends the records of the events, in the order of
// EventDefinition::GetAll(). With two events A and B, the result is: common records, period
// records of A, persistent records of A, period records of B, persistent records of B. Common
// records are thus loaded and repaired before those of any event.
std::vector<StoredRecord> CreateRecordList() {
    std::vector<StoredRecord> records = GetCommonRecords();
    // The records of an event come from its definition, so a new event needs no entry in
    // GetCommonRecords().
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        std::ranges::copy(event.PeriodRecords, std::back_inserter(records));
        std::ranges::copy(event.PersistentRecords, std::back_inserter(records));
    }
    return records;
}
}  // namespace

// Builds the list at the first call and keeps it until the program ends. Because the vector is
// const and never grows, references and pointers to its elements stay valid, which FindRecord()
// relies on. Building it on demand also avoids a dependency on the order in which global variables
// of different source files are initialized.
const std::vector<StoredRecord>& GetAllRecords() {
    static const std::vector<StoredRecord> records = CreateRecordList();
    return records;
}

// Compares the name with each entry in turn and returns the first exact match, so upper and lower
// case matter. The pointer leads into the shared list: callers must not delete it, but may keep
// it.
const StoredRecord* FindRecord(std::string_view name) {
    auto found = std::ranges::find(GetAllRecords(), name, &StoredRecord::Name);
    // An unknown name yields the end iterator, which must not be dereferenced, so it is tested
    // first. `&*found` then turns the iterator into a plain pointer.
    return found == GetAllRecords().end() ? nullptr : &*found;
}
