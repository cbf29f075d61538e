#include "save/RecordList.h"

#include "save/RemoteConfig.h"
#include "save/events/Bingo.h"
#include "save/events/Christmas.h"
#include "save/events/DailyBoss.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/events/Pizza.h"
#include "save/events/Titan.h"
#include "save/events/Tournament.h"
#include "save/events/Turns.h"
#include "save/events/Wheel.h"
#include "save/player/Artifact.h"
#include "save/player/Chests.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/Tutorial.h"
#include "save/player/User.h"
#include "save/quests/Achievement.h"
#include "save/quests/BattlePass.h"
#include "save/quests/Daily.h"
#include "save/quests/Quest.h"
#include "save/quests/Rookie.h"
#include "save/run/Ability.h"
#include "save/run/Zone.h"
#include "save/store/BlackMarket.h"
#include "save/store/DailyLimits.h"
#include "save/store/GrowthPacks.h"
#include "save/store/IdleReward.h"
#include "save/store/LuckyWheel.h"
#include "save/store/Offers.h"
#include "save/store/PiggyBank.h"
#include "save/store/PurchaseEvent.h"
#include "save/store/Vip.h"
#include "save/store/ZonePacks.h"

namespace {
// Whether anything of a stored map or list has come through its reading, which leaves out what it does not know.
bool IsKept(const Value& stored, const Value& read) {
    if (auto* map = stored.AsMap())
        return map->empty() || std::ranges::any_of(*map, [&](auto& entry) {
                   return read.Find(entry.first) && IsKept(entry.second, *read.Find(entry.first));
               });
    auto isKept = [&read](const Value& entry) {
        return read.AsList() && std::ranges::any_of(*read.AsList(), std::bind_front(IsKept, std::cref(entry)));
    };
    if (auto* list = stored.AsList()) return list->empty() || std::ranges::any_of(*list, isKept);
    return stored.ToText() == read.ToText();
}

template <class T>
bool Fits(const Value& from) {
    T record;
    int known = 0, wrong = 0;
    record.EachField([&](const Field& field) {
        const Value* member = from.Find(field.Name);
        if (!member) return;
        known++;
        if (member->IsNull()) return;
        bool isRead = field.Read(*member), hasParts = member->AsMap() || member->AsList();
        if (!isRead || (hasParts && !IsKept(*member, field.Write()))) wrong++;
    });
    return known > 0 && wrong == 0;
}

template <class T>
StoredRecord Describe(const char* type, const char* name, T& record, const char* key, const char* cloud) {
    return {.Name = name,
            .Key = key,
            .Cloud = cloud,
            .Class = type,
            .Record = record,
            .Renew = [&record] { record = T(); },
            .Fits = Fits<T>,
            .Read = [&record](const Value& from) { return ReadValue(from, record); },
            .Write =
                [&record, key] {
                    Value::Map members{{"key", key}};
                    record.EachField([&](const Field& f) { members.emplace_back(std::string(f.Name), f.Write()); });
                    return Value(std::move(members));
                }};
}

// Its class and its name in the code, the key under which it is stored, and its member of the cloud copy if it has one.
#define RECORD(Type, Name, Key, Cloud) Describe<Type>(#Type, #Name, Save::Name, Key, Cloud)
const std::vector<StoredRecord> all = {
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
    RECORD(BattlePassSave, BattlePassVaruziv, "BattlePass", "BattlePass"),
    RECORD(QuestSave, Quest, "ProgressQuest", "Quest"),
    RECORD(QuestDailySave, QuestDaily, "Quest Daily", "QuestDaily"),
    RECORD(AchievementSave, Achievement, "Achievement", "Achievement"),
    RECORD(PetsSave, Pet, "Pets", "Pet"),
    RECORD(BattleFoodSave, BattleFood, "BattleFood", "BattleFood"),
    RECORD(ArtifactSave, Artifact, "Artifact", "Artifact"),
    RECORD(ZonePacksSave, ZonePack, "ZonePacks", "ZonePackage"),
    RECORD(VipMemberSave, VipMember, "VipMember", "VipMember"),
    RECORD(BlackMarketSave, BlackMarket, "BlackMarket", "BlackMarket"),
    RECORD(HalloweenSave, Halloween, "Halloween", "Halloween"),
    RECORD(SBannersSave, SBanner, "SBanner", "SBanner"),
    RECORD(RookieSave, Rookie, "Rookie", "Rookie"),
    RECORD(HeroChestSave, HeroChest, "HeroChest", "HeroChest"),
    RECORD(GrowthPacksSave, GrowthPack, "GrowthPack", "GrowthPack"),
    RECORD(TournamentSave, Tournament, "Tournament", "Tournament"),
    RECORD(ChristmasSave, Christmas, "Christmas", "Christmas"),
    RECORD(TitanSave, Titan, "Titan", "Titan"),
    RECORD(LuckyWheelSave, LuckyWheel, "LuckyWheel", "LuckyWheel"),
    RECORD(DailyBossSave, DailyBoss, "DailyBoss", "DailyBoss"),
    RECORD(NewHeroModeSave, NewHeroMode, "NewHeroModeSave", "HeroMode"),
    RECORD(BonusEnergyCollectionSave, BonusEnergy, "BonusEnergy", "BonusEnergy"),
    RECORD(DailyGiftSave, DailyGift, "DailyGift", "DailyGift"),
    RECORD(BossHunterTicketCollectionSave, BossHunterTicket, "BonusBossHunterTicket", "BossTicketBonus"),
    RECORD(TicketTitanCollectionSave, TicketTitan, "BonusTitanTicket", "TitanTicketBonus"),
    RECORD(TicketNewHeroCollectionSave, TicketNewHero, "BonusNewHeroTicket", "NewHeroTicketBonus"),
    RECORD(TicketPizzaCollectionSave, TicketPizza, "BonusPizzaTicket", "PizzaTicketBonus"),
    RECORD(IdleRewardCollectionSave, IdleReward, "IdleReward", "IdleReward"),
    RECORD(QuickClaimDoubleCollectionSave, QuickClaimDouble, "DoubleQuickClaim", "DoubleQuickClaim"),
    RECORD(DailyGemCollectionSave, DailyGem, "DailyGemADS", "GemDailyCollectionSave"),
    RECORD(DailyCoinCollectionSave, DailyCoin, "DailyCoinADS", "DailyCoin"),
    RECORD(NewVipMemberSave, NewVipMember, "NewVipMember", "NewVipMember"),
    RECORD(PiggyBankCollectionSave, PiggyBank, "PiggyBank", "PiggyBank"),
    RECORD(BingoSave, Bingo, "Bingo", "Bingo"),
    RECORD(MissionBingoSave, MissionBingoSave, "BingoMission", "BingoMission"),
    RECORD(PackageBingoSave, PackageBingoSave, "PackageBingo", "PackageBingo"),
    RECORD(BonusTicketHalloweenCollectionSave, BonusTicketHalloween, "BonusHalloweenTicket", "BonusHalloweenTicket"),
    RECORD(PurchaseEventSave, PurchaseEventSave, "PurchaseEvent", "PurchaseEvent"),
    RECORD(WheelOfFortuneSave, WheelOfFortuneSave, "WheelOfFortuneEvent", "WheelOfFortune"),
    RECORD(WheelOfFortuneMissionSave, WheelOfFortuneMissionSave, "WheelOfFortuneMission", "WheelOfFortuneMission"),
    RECORD(WheelOfFortunePackageSave, WheelOfFortunePackageSave, "PackageWheel", "WheelOfFortunePackage"),
    RECORD(WheelOfFortuneBonusCoinCollectionSave, WheelOfFortuneBonusCoinCollectionSave, "BonusCoinWheel",
           "WheelOfFortuneBonusCoinCollection"),
    RECORD(BattlePassCharacterCollectionSave, BattlePassCharacterCollectionSave, "BattlePassCharacter",
           "BattlePassCharacterCollection"),
    RECORD(TurnsSave, Turns, "Turns", "Turns"),
};
#undef RECORD
}  // namespace

const std::vector<StoredRecord>& AllRecords() { return all; }

const StoredRecord* FindRecord(std::string_view name) {
    auto found = std::ranges::find(all, name, &StoredRecord::Name);
    return found == all.end() ? nullptr : &*found;
}
