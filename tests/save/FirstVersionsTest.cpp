// Loads records that the first versions have stored. The current records have additional members, whose default values
// must mean "never set".
#include "engine/base/Base64.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "framework/Settings.h"
#include "framework/UnbiasedTime.h"
#include "framework/storage/SimpleEncoder.h"
#include "save/DatasaveManager.h"
#include "save/RecordList.h"
#include "save/RemoteConfig.h"
#include "save/events/Bingo.h"
#include "save/events/Christmas.h"
#include "save/events/EventPeriods.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/events/Pizza.h"
#include "save/events/Wheel.h"
#include "save/player/Banners.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "save/quests/BattlePass.h"
#include "save/storage/CloudCopy.h"
#include "services/remote/LocalRemoteConfig.h"
#include "tests/support/Profile.h"

namespace {
using Texts = std::map<std::string, std::string>;

// All records of a first version, by key. The player has played for some weeks, including today.
const Texts OldRecords = {
    {"General", R"({"CountLevel":2,"IsFirstClickedArena":true,"LastTimePlay":"2026-03-01T07:00:00.0000000Z",
        "LastTimePlayBonus":"2026-02-27T07:00:00.0000000Z","LastTimeOut":"2026-03-01T06:00:00.0000000Z",
        "LastTimeOpenApp":"2026-03-01T06:00:00.0000000Z","LastTimeOfflineReward":"2026-03-01T06:00:00.0000000Z",
        "LastTimeWatchReward":"2026-03-01T06:30:00.0000000Z","LastTimeGetIdleReward":"2026-03-01T06:30:00.0000000Z",
        "Sound":0.5,"Music":0.0,"JoinFacebook":true,"JoinDiscord":false,"Ads":false,"CountInterAds":0,
        "CountRewardAds":0,"FirstDayOpenGame":1772323200,"Rate":true,"season":"7","IsPlayedPvp":true,
        "IsQuitWhilePlayingPvP":false,"SuggestPack":["Starter"],"NumAdsReward":12})"},
    {"User", R"({"Currency":{"Coin":5200,"Diamond":340,"SilverKey":2,"GoldenKey":11,"Rune":9,"SuperKey":1,"Energy":7,
        "BingoTicket":3},"Fragment":{"Hat":20},"SpecItem":{"Nuclear":1},"SpecItems":{},"CompletedZone":[0,1,2,3,4,5],
        "UnlockZone":[0,1,2,3,4,5,6],"Stamina":3,"id":"","appleId":"","googleId":"","facebookId":"","name":"",
        "avatar":"","email":"","rank":4,"IsShowNewHeroUI":true,"IsUnlockIdleReward":false,
        "LastCooldownEnergyTime":"2026-03-01T08:00:00.0000000Z"})"},
    {"Zone", R"({"Currency":{"Coin":40},"Equipment":[{"Type":"Equipment","Data":{"Rarity":"Epic","Id":20,"Level":0,
        "$type":"EquipmentData"}}],"Zone":6,"Level":1,"CanRevive":false,"PlayerRevive":true,"DropHp":1})"},
    {"Ability", R"({"Ability":[{"Key":5,"Value":2}],"Evolution":[{"Key":5,"Value":[1]}],"AbilityMerged":{}})"},
    {"Equipments", R"({"Dictionary":[{"Key":0,"Value":{"Id":0,"Index":20,"Count":1,"Level":4,"Rarity":"Rare",
        "Equiped":true,"Power":900,"Super":false,"Bonus":[{"IndexStat":0,"IndexValue":0}]}}],"lastId":1})"},
    {"Chests", R"({"Dictionary":{"Silver":{"Type":"Silver","LastOpenTime":"2026-03-01T09:00:00.0000000Z","Count":4,
        "CountAds":1}}})"},
    {"Hero", R"({"PerHp":0.75,"Equipments":{"MainWeapon":0},"Power":2100,"Skin":5,"Pet":1,"PerLevel":0.5,"Level":3})"},
    {"Skins", R"({"Dictionary":[{"Key":5,"Value":{"Id":5,"Level":3,"IsNew":false,"CountLevelUp":3,"Count":2,
        "Current":1,"Star":1}}]})"},
    {"Offers", R"({"Dictionary":{"Starter":{"Type":"Starter","Buy":1,"LastOpenTime":"2026-03-02T08:00:00.0000000Z",
        "UnLock":true,"Forever":false}}})"},
    {"Tutorial", R"({"CurTut":5,"CurStep":2,"Complete":[1,2,3,4,5]})"},
    {"Daily", R"({"Select":2,"CheckIn":[true,true,true]})"},
    {"BattlePass", R"({"Enemy":900,"CanGet":1,"ReceivedFree":1,"ReceivedPremium":0,"Progress":0.25,"Level":1,
        "BoughtPremium":true,"OldCur":900})"},
    {"ProgressQuest", R"({"DicQuestValue":{"PassChapter":6,"PassLevel":6001},"id":4,"isTakeAll":false})"},
    {"Quest Daily", R"({"DicQuestDailyValue":{"OpenChest":1,"Login":1},"StateReward":[true]})"},
    {"Achievement", R"({"DicDataAchievement":{"OpenSilverChest":{"Index":1,"Current":31,"IsLoot":false}}})"},
    {"Pets", R"({"Dictionary":[{"Key":1,"Value":{"Id":1,"Level":2,"IsNew":false}}]})"},
    {"BattleFood", R"({"Heart":1,"Pizza":300,"NewPizzaAmount":120,"ReceivedFree":1,"ReceivedPremium":-1,"CanGet":1,
        "Level":1,"Progress":0.5,"Missions":[{"Id":0,"Type":"Login","Claim":1,"Value":2}],"Packages":[{"Id":0,
        "Claim":1}],"Exchanges":[{"Id":0,"Value":0,"Claim":1}],"EndTime":"2026-12-29T00:00:00.0000000Z"})"},
    {"Artifact", R"({"CountRoll":4,"CountCost":4,"LevelArtifactDic":[{"Key":0,"Value":3}]})"},
    {"ZonePacks", R"({"Dictionary":[{"Key":2,"Value":{"ZoneId":2,"Buy":1}}]})"},
    {"VipMember", R"({"Buy":1,"DailyRewardCount":8,"LastDailyRewardTime":"2026-03-01T06:00:00.0000000Z"})"},
    {"BlackMarket", R"({"RefreshCount":1,"LastRefreshTime":"2026-03-01T06:00:00.0000000Z","BlackMarketItems":[{"Id":0,
        "Data":"Currency;Diamond;50","IsAds":true,"Price":{"Type":"Diamond","Value":0},"IsSoldOut":true}],
        "duplicate":[0]})"},
    {"Halloween", R"({"Pumpkin":900,"NewPumpkin":200,"CanGet":3,"ReceivedFree":2,"ReceivedPremium":1,"Progress":0.5,
        "Level":3,"BoughtPremium":true,"Heart":2,"ExchangeCount":[{"Key":1,"Value":2}],"Mission":{"OpenChest":1},
        "State":[true],"Exchanges":[{"Id":0,"Value":0,"Claim":1}],"EndTime":"2026-12-29T00:00:00.0000000Z",
        "HalloweenEnable":true})"},
    {"SBanner", R"({"Banner":{"Type":"BannerS","LastOpenTime":"2026-03-08T00:00:00.0000000Z","Count":7,"CountAds":0,
        "idHero":14,"LastCountRandomOpen":7,"LastCountRandomSOpen":7,"CountSpecial":7,"GachaStock":0,
        "GachaNumber":7}})"},
    {"Rookie", R"({"Mission":{"KillEnemy":5000},"Equipment":[{"Key":4,"Value":1}],"Received":{"KillEnemy":[0]},
        "Rewarded":[0],"Point":20,"IsOpen":true,"lastTime":"2026-03-07T08:00:00.0000000Z",
        "openTime":"2026-02-26T08:00:00.0000000Z","Day":3,"isCheckin":true})"},
    {"HeroChest", R"({"IdHero":4,"Count":12,"LastOpenTime":"2026-03-01T20:00:00.0000000Z"})"},
    {"GrowthPack", R"({"Dictionary":[{"Key":0,"Value":{"Id":0,"IsClaimFree":true,"IsClaimPremium5":true,
        "IsClaimPremium10":false}}],"IsUnlockPremium5Dollars":true,"IsUnlockPremium10Dollars":false})"},
    {"Tournament", R"({"Battles":[1,0,1],"Rank":1,"Star":1,"Point":250,"NewRank":1,"NewStar":1,"NewRankAmount":0,
        "NewStarAmount":0,"RecalculateRankOldUser":true})"},
    {"Christmas", R"({"GiftBox":0,"CanGet":-1,"ReceivedFree":-1,"ReceivedPremium":-1,"Progress":0.0,"Level":0,
        "BoughtPremium":false,"Heart":3,"TrySantaClaus":1,"ExchangeCount":{},"Mission":{},"State":[],
        "ChristmasEnable":false})"},
    {"Titan", R"({"Point":0,"Medal":70,"Energy":1,"EndTime":"0001-01-01T00:00:00.0000000Z","Missions":[{"Id":0,
        "Value":3,"Claim":1}],"Shops":[{"Id":0,"Claim":1}],"Exchanges":[{"Id":0,"Claim":1}],"TitanEnable":true})"},
    {"LuckyWheel", R"({"SpinCount":31})"},
    {"DailyBoss", R"({"NumberBossKilled":120,"CanGet":1,"ReceivedFree":1,"ReceivedPremium":0,"Progress":0.25,"Level":1,
        "BoughtPremium":true,"Stamina":1,"ExchangeCount":[{"Key":0,"Value":1}],"Mission":{"PlayBattle":2},
        "State":[true],"EndTime":"0001-01-01T00:00:00.0000000Z","DailyBossEnable":true})"},
    {"NewHeroModeSave", R"({"heroModeSave":{"Medal":90,"Mission":{"Dictionary":{"PlayBattle":{"Type":"PlayBattle",
        "Progress":9,"List":[{"Target":3,"Claimed":true}]}}},"Exchange":{"List":[{"Id":0,"Bought":1,"Limit":1}]},
        "Shop":{"ShopBought":[{"Id":0,"Bought":1,"Limit":3}]}},"EndTime":"2026-03-11T00:00:00.0000000Z","Energy":2,
        "NewHeroEnable":true,"IsTriedFirstTimeInDay":true})"},
    {"BonusEnergy", R"({"Dictionary":{"Diamond":{"DailyLeft":1},"Ads":{"DailyLeft":0}}})"},
    {"DailyGift", R"({"DailyGiftItems":[{"Id":0,"CountClaim":2}],"LastRefreshTime":1772323200})"},
    {"BonusBossHunterTicket", R"({"Dictionary":{"Ads":{"DailyLeft":0}}})"},
    {"BonusTitanTicket", R"({"Dictionary":{"Ads":{"DailyLeft":0}}})"},
    {"BonusNewHeroTicket", R"({"Dictionary":{"Ads":{"DailyLeft":0}}})"},
    {"BonusPizzaTicket", R"({"Dictionary":{"Ads":{"DailyLeft":0}}})"},
    {"BonusHalloweenTicket", R"({"Dictionary":{"Ads":{"DailyLeft":0}}})"},
    {"BonusCoinWheel", R"({"Dictionary":{"Ads":{"DailyLeft":0}}})"},
    {"DoubleQuickClaim", R"({"Dictionary":{"Ads":{"DailyLeft":0}}})"},
    {"DailyGemADS", R"({"Dictionary":{"Ads":{"DailyLeft":0}}})"},
    {"DailyCoinADS", R"({"Dictionary":{"Ads":{"DailyLeft":0}}})"},
    {"IdleReward", R"({"Dictionary":{"Ads":{"DailyLeft":0}},"LastTimeGetIdleReward":"2026-03-01T06:00:00.0000000Z",
        "IsUnlockIdleReward":true})"},
    {"NewVipMember", R"({"IsBoughtPremium":true,"IsBoughtNormal":true,"ReceivedFreeDaily":-1,"ReceivedPremiumDaily":-1,
        "IsRemoveADS":true,"Time_Of_Existence_Normal":"2026-03-04T08:00:00.0000000Z",
        "Time_Of_Existence_Premium":"2026-03-20T08:00:00.0000000Z"})"},
    {"PiggyBank", R"({"CurrentDiamond":700,"isUnlockPiggyBank":true,
        "Time_Start_Collect":"2026-03-05T08:00:00.0000000Z"})"},
    {"Bingo", R"({"NumberMilestone":2,"Milestones":[{"Id":0,"IsClaimed":true}],"columnClaimed":[1],"rowClaimed":[],
        "BingoItems":[{"Id":7,"Maked":7,"ISClaimed":true},{"Id":3,"Maked":3,"ISClaimed":true}],
        "IsClaimedUpRightToDownLeftDiagonal":false,"IsClaimedUpLeftToDownRightDiagonal":true})"},
    {"BingoMission", R"({"Missions":[{"Id":0,"Type":"Login","Claim":1,"Value":3}]})"},
    {"PackageBingo", R"({"Packages":[{"Id":0,"Claim":1}]})"},
    {"PurchaseEvent", R"({"MoneyPurchased":14.99,"isLooped":true,"Time_Start_Loop":"2026-03-05T08:00:00.0000000Z",
        "PurchaseItemSaves":[{"Id":0,"ISClaimed":true}]})"},
    {"WheelOfFortuneEvent", R"({"Dictionary":[{"Key":0,"Value":{"TimeNoSpinned":3,"Change":4,"Limit":1}},
        {"Key":3,"Value":{"TimeNoSpinned":0,"Change":50,"Limit":2}}],"CoinWheelOfFortune":6,"ResetLimitTime":1,
        "WheelTime":33})"},
    {"WheelOfFortuneMission", R"({"Missions":[{"Id":0,"Type":"Login","Claim":1,"Value":3}]})"},
    {"PackageWheel", R"({"Packages":[{"Id":0,"Claim":1}]})"},
    {"BattlePassCharacter", R"({"Dictionary":{"Gojo":{"Type":"Gojo","Enemy":900,"CanGet":1,"ReceivedFree":1,
        "ReceivedPremium":0,"Progress":0.25,"Level":1,"BoughtPremium":true,"OldCur":900}}})"},
};

// Returns the entry of `list` with the same key, or at the same index if entries have no keys. Returns null if there is
// none.
Value FindMatchingEntry(const Value& entry, size_t index, const Value& list) {
    // Dictionaries are stored as lists of entries with a "Key", and the current record may hold
    // them in another order or with new ones in between. The wheel, for example, has the keys 0
    // and 3, so its second entry must be compared with key 3 and not with index 1. Entries without
    // keys, such as plain numbers, use their index.
    const Value* key = entry.FindMember("Key");
    // If `list` is not a list, for example because the member is missing in the current record,
    // the loop does not run and the result is null.
    for (size_t i = 0; list.AsList() && i < list.AsList()->size(); i++) {
        const Value& other = (*list.AsList())[i];
        // If the searched entry has a key, each entry of `list` must have one too, because the
        // pointer is dereferenced without a check.
        if (key ? *other.FindMember("Key") == *key : i == index) return other;
    }
    // The null value lets AddLostValues() continue below this entry, so that each value in it is
    // reported.
    return {};
}

// Adds the path of each value in `had` that is missing or different in `has`. Additional entries in `has` are ignored.
void AddLostValues(const std::string& path, const Value& had, const Value& has, std::vector<std::string>& lost) {
    // Descends through maps by name and through lists by matching entry, until it reaches single
    // values to compare. An empty map or list in `had` contains no values, so it cannot add
    // anything to `lost`.
    if (auto* members = had.AsMap()) {
        for (auto& [name, member] : *members) {
            // A missing member is replaced by a null value instead of being reported itself. The
            // recursion then names each value below it, which shows exactly what was lost.
            const Value* now = has.FindMember(name);
            AddLostValues(path + "." + name, member, now ? *now : Value(), lost);
        }
    } else if (auto* entries = had.AsList()) {
        // The number in the path is the position in the old list, not the key.
        // "WheelOfFortuneEvent.Dictionary.1" is therefore the entry with the key 3.
        for (size_t i = 0; i < entries->size(); i++)
            AddLostValues(path + "." + std::to_string(i), (*entries)[i], FindMatchingEntry((*entries)[i], i, has),
                          lost);
    } else if (has.ToText() != had.ToText()) {
        // A record that lost its pumpkins would give "Halloween.Pumpkin: 900, now 0".
        lost.push_back(path + ": " + had.ToText() + ", now " + has.ToText());
    }
}

// Replaces a text in one of the records.
Texts ReplaceText(Texts records, const std::string& key, const std::string& from, const std::string& to) {
    // `records` is a copy, so the shared OldRecords stay unchanged for the other tests. An unknown
    // key throws here.
    std::string& text = records.at(key);
    // Replaces only the first occurrence. If `from` does not occur, find() returns npos and
    // replace() throws, so a test cannot continue with an unchanged text by mistake.
    text.replace(text.find(from), from.size(), to);
    return records;
}

// Keys of records that the first versions did not include in cloud saves.
const std::set<std::string> KeysOutsideCloudSaves = {"SBanner", "HeroChest", "DailyCoinADS", "BingoMission",
                                                     "PackageBingo"};

// Returns a cloud save in the format of the first versions.
UserDataCloud CreateOldCloudSave() {
    UserDataCloud copy;
    // OldRecords uses the storage keys, but a cloud save uses the cloud names, so each text is
    // moved from one name to the other. Records that the old texts do not contain are left out, as
    // they would be in a save from that time.
    for (auto& record : GetAllRecords())
        if (OldRecords.contains(record.StorageKey) && !KeysOutsideCloudSaves.contains(record.StorageKey))
            copy[record.CloudName] = OldRecords.at(record.StorageKey);
    return copy;
}

// Replaces the stored game with old records and compares the result with them. The announced dates
// survive this replacement, so a test can call Announce() before StartWithOldRecords().
class FirstVersions : public Profile {
protected:
    // Announces the same dates for all events.
    void Announce(const std::string& start, const std::string& end) {
        // Takes the names of the settings from the event plans, so that the tests need no list of
        // their own. Only the settings change here; the tests start the game afterwards to let the
        // events follow the new dates.
        for (const EventPlan& event : LocalRemoteConfig::LoadEventPlans()) {
            Save::RemoteConfig.Configs[event.StartSettingName] = start;
            Save::RemoteConfig.Configs[event.EndSettingName] = end;
        }
    }

    // Returns the path of each value in `records` that the current records have lost.
    std::vector<std::string> FindLostValues(const Texts& records) {
        std::vector<std::string> lost;
        for (auto& record : GetAllRecords()) {
            auto stored = records.find(record.StorageKey);
            // Skips records that `records` does not mention. This allows a test to pass only some
            // of the texts.
            if (stored == records.end()) continue;
            std::string error;
            // Compares the parsed old text with the content of the record in memory, so the result
            // shows what the game has after loading and all repairs.
            AddLostValues(record.StorageKey, ParseJson(stored->second, error), record.GetContent(), lost);
            // A text with a syntax error could leave nothing to compare and look like a success,
            // so the parser's error must be empty as well.
            EXPECT_EQ(error, "") << record.StorageKey;
        }
        return lost;
    }

    // Stores the given records, and starts the current game with them.
    void StartWithOldRecords(const Texts& records) {
        // The settings are read from memory before the files are deleted and the game starts
        // again. They are stored next to the old records below, otherwise the dates from
        // Announce() would be gone.
        const std::string folder = "first-versions", dates = ToJson(FindRecord("RemoteConfig")->GetContent());
        // The storage is closed before its files are deleted, and then opened again as an empty
        // one.
        Preferences::Close();
        DeleteFiles();
        // A failure leaves only this function, not the test that called it, so the checks of that
        // test still run.
        ASSERT_TRUE(Preferences::Open(file));
        SimpleEncoder encoder(GetSetting("SavePassword"));
        // Writes a record the way the first versions did: the JSON text becomes Base64, is then
        // encoded with the password, and is stored under a key such as
        // "first-versions/Save/General".
        auto store = [&](const std::string& key, const std::string& text) {
            Preferences::Set(folder + "/Save/" + key, encoder.Encode(ToBase64(text)));
        };
        for (auto& [key, text] : records) store(key, text);
        store("RemoteConfig", dates);
        // Writes the values out before Start(), which has to find them in this folder.
        Preferences::Flush();
        Start(folder);
    }
};
}  // namespace

TEST_F(FirstVersions, LoadsAllRecordsOfTheFirstVersions) {
    StartWithOldRecords(OldRecords);
    // Compares with an empty list instead of checking the size, so that a failure prints the path
    // of each lost value.
    EXPECT_EQ(FindLostValues(OldRecords), std::vector<std::string>());
    // Ten days later, the normal card, which is stored with an end on 4 March, is over. The
    // premium card lasts until 20 March. The second start must end one and keep the other.
    Clock::AdvanceSimulatedClocks(10 * 86400);
    Start();
    EXPECT_FALSE(Save::NewVipMember.IsBoughtNormal) << "the card has expired";
    EXPECT_TRUE(Save::NewVipMember.IsBoughtPremium);
}

// The player last played during one event period, and returns after its end. The next period must start from zero.
TEST_F(FirstVersions, NextEventPeriodStartsFromZero) {
    // The old records were last played on 1 March, so their progress belongs to this period. The
    // dates must be set before the records are loaded, because StartWithOldRecords() carries them
    // over.
    Announce("2026-02-10 00:00", "2026-03-02 00:00");
    // The old records are first loaded 18 days after the end. No version of the game has therefore
    // run at the moment when the period ended.
    SetTime(DateTime(2026, 3, 20, 8));
    StartWithOldRecords(OldRecords);
    // The second start is almost a year later. Progress from the records, such as 900 pumpkins, 2
    // bingo milestones and 90 medals, must not reappear in it.
    SetTime(DateTime(2027, 2, 12, 8));
    Start();
    EXPECT_EQ(Save::Halloween.Pumpkin, 0);
    EXPECT_EQ(Save::BattleFood.GetPackage(0)->Claim, 0);
    EXPECT_EQ(Save::Bingo.NumberMilestone, 0);
    EXPECT_EQ(Save::WheelOfFortuneMissionSave.GetMission(0)->Claim, 0);
    // -1 means that no reward is received yet, because 0 already stands for the first one. The
    // checks with 0 above and below concern plain amounts and claim counters.
    EXPECT_EQ(Save::BattlePassVaruziv.ReceivedFree, -1);
    EXPECT_EQ(Save::NewHeroMode.heroModeSave.Medal, 0);
}

// The player installs the update on a day on which the event calendar restarts.
TEST_F(FirstVersions, ChristmasContinuesAfterTheUpdate) {
    // The stored record was last used on 28 December, so this start is both the first one of a new
    // day and the first one after the update.
    SetTime(DateTime(2026, 12, 29, 8));
    // The Christmas text has just two members, and the rest take their defaults. If a default were
    // mistaken for the end of an old period, the 700 gift boxes and the bought pass would be
    // deleted.
    StartWithOldRecords({{"General", R"({"FirstDayOpenGame":1796198400,"LastTimePlay":"2026-12-28T08:00:00.0000000Z",
                  "LastTimeOpenApp":"2026-12-28T08:00:00.0000000Z"})"},
                         {"Christmas", R"({"GiftBox":700,"BoughtPremium":true})"}});
    EXPECT_EQ(Save::Christmas.GiftBox, 700);
    EXPECT_TRUE(Save::Christmas.BoughtPremium);
}

// On the day of the update, the daily gift and the login must count once, even if the player has already played on that
// day.
TEST_F(FirstVersions, DayOfTheUpdateCountsOnce) {
    // Marks the free gift of the normal card as claimed. The premium gift keeps its -1, so the two
    // cards must give different answers below.
    const Texts withClaimedGift =
        ReplaceText(OldRecords, "NewVipMember", "\"ReceivedFreeDaily\":-1", "\"ReceivedFreeDaily\":1");
    // In these records the player left the game on 1 March, the day of the update. The claim must
    // therefore stay valid, and the login mission must stay at its stored value of 3.
    StartWithOldRecords(withClaimedGift);
    EXPECT_FALSE(Save::NewVipMember.CanClaimNormalGift());
    EXPECT_TRUE(Save::NewVipMember.CanClaimPremiumGift());
    EXPECT_EQ(Save::MissionBingoSave.GetMission(0)->Value, 3);

    // Only LastTimeOut moves to the day before, while the other times in the record remain on 1
    // March. This time alone must decide that a new day has begun, which frees the normal gift and
    // counts a login.
    StartWithOldRecords(
        ReplaceText(withClaimedGift, "General", "\"LastTimeOut\":\"2026-03-01", "\"LastTimeOut\":\"2026-02-28"));
    EXPECT_TRUE(Save::NewVipMember.CanClaimNormalGift());
    // The stored 3 plus the login of today. The same applies to the wheel, while the pizza mission
    // goes from its stored 2 to 3.
    EXPECT_EQ(Save::MissionBingoSave.GetMission(0)->Value, 4);
    EXPECT_EQ(Save::WheelOfFortuneMissionSave.GetMission(0)->Value, 4);
    EXPECT_EQ(Save::BattleFood.Missions[0].Value, 3);
}

// The player loads an old cloud save on a new device: first during the event, then after its end.
TEST_F(FirstVersions, OldCloudSaveRestoresOnlyEventsThatAreRunning) {
    Texts recordsInCloudSave = OldRecords;
    // These records are not part of an old cloud save, so nothing can restore them. Without this
    // step they would be reported as lost.
    std::erase_if(recordsInCloudSave, [](auto& record) { return KeysOutsideCloudSaves.contains(record.first); });
    // The events of the default profile are still running here, so their progress must be restored
    // together with the other records. The second argument becomes the owner of the loaded data.
    ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(CreateOldCloudSave(), "ada"));
    EXPECT_EQ(FindLostValues(recordsInCloudSave), std::vector<std::string>());
    EXPECT_EQ(Save::General.OwnerId, "ada");

    // Starts again with empty storage, so that nothing from the first load can influence the
    // second part.
    DeleteFiles();
    Start();
    // The new dates begin after the last play in the old records, 1 March. Their event progress
    // then belongs to an earlier period, although 15 April lies within the current one.
    Announce("2026-04-10 00:00", "2026-05-02 00:00");
    SetTime(DateTime(2026, 4, 15, 8));
    // Another start is needed after the dates and the clock have changed, so that the events are
    // open before the player makes progress in them.
    Start();
    // another player of this device has bought the pass
    EventPeriods::AddPayment(GameEvent::Halloween, {.Transaction = "another's",
                                                    .Product = "com.brevix.quarlo.plenth.halloween_premium",
                                                    .Time = UnbiasedTime::UtcNow()});
    // These values are created on the device during the current period. The two loads below must
    // keep or replace them depending on which records the cloud save contains.
    Save::Halloween.AddPumpkin(40);
    Save::SBanner.Banner.SetCount(7);
    Save::MissionBingoSave.StackMission(BingoMissionType::StartBattle, 5);
    // Loads a save with nothing but the user record. Records that are missing in a cloud save must
    // keep their local values instead of being cleared.
    ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData({{"User", OldRecords.at("User")}}));
    EXPECT_EQ(Save::Halloween.Pumpkin, 40) << "the cloud save contains no event records";

    ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(CreateOldCloudSave()));
    // Must be neither the 900 from the cloud save, whose period is over, nor the local 40, which
    // the loaded record replaces.
    EXPECT_EQ(Save::Halloween.Pumpkin, 0);
    // Two sources could set this wrongly: the old record, in which the pass was bought for an
    // earlier period, and the payment that another player has made during the current one.
    EXPECT_FALSE(Save::Halloween.BoughtPremium);
    EXPECT_EQ(Save::BattlePassVaruziv.ReceivedFree, -1);
    // The old text has this pass as bought and its second free reward as received. Both belong to
    // the earlier period, and so does the character's pass in the next check.
    EXPECT_FALSE(Save::BattlePassVaruziv.BoughtPremium);
    EXPECT_FALSE(Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(HeroType::Gojo));
    // Each number must be available again, although the old record contains two cells that are
    // already claimed.
    EXPECT_EQ(Save::Bingo.GetRemainingCellIndices().size(), size_t(BingoSave::MaxNumberValue));
    // The tickets are stored in the user record and not with the event, and the old one has 3 of
    // them. They must be removed with the ended event, while the rest of the user record is
    // restored.
    EXPECT_EQ(Save::User.Currency[CurrencyType::BingoTicket], 0u);
    EXPECT_EQ(Save::BattleFood.GetPackage(0)->Claim, 0);
    EXPECT_EQ(Save::SBanner.Banner.Count, 7) << "cloud saves did not contain this record";
    // This is the mission for started battles that was advanced by 5 above. Its record is not in
    // old cloud saves, so the local progress must remain even though the bingo card itself was
    // reset.
    EXPECT_EQ(Save::MissionBingoSave.Missions[2].Value, 5);
}
