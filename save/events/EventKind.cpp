#include "save/events/EventKind.h"

#include "framework/Events.h"
#include "save/events/Bingo.h"
#include "save/events/Christmas.h"
#include "save/events/DailyBoss.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/events/Pizza.h"
#include "save/events/Titan.h"
#include "save/events/Wheel.h"
#include "save/player/Chests.h"
#include "save/player/User.h"
#include "save/quests/BattlePass.h"
#include "save/store/Offers.h"

namespace {
// What `find` gives a reference to; it is asked each time, as an entry of a map may have moved.
template <class Find>
Belonging Part(Find find) {
    return {.Write = [find] { return WriteValue(find()); },
            .Read =
                [find](const Value& from) {
                    std::remove_cvref_t<decltype(find())> read{};
                    ReadValue(from, read);
                    find() = std::move(read);
                }};
}
template <class Record>
Belonging Whole(Record& record) {
    return Part([&record]() -> Record& { return record; });
}

uint64_t& BingoTickets() { return Save::User.Currency[CurrencyType::BingoTicket]; }
OfferSave& BattlePassOffer() { return Save::Offer.Open(OfferType::BattlePass); }
BattlePassCharacterSave& HeroPass() { return Save::BattlePassCharacterCollectionSave.Open(HeroType::Gojo); }

// Counts for the missions of that kind.
template <class Record, class Holder, class Kind, class Amount>
std::function<void(int64_t)> For(Record& record, void (Holder::*count)(Kind, Amount), std::type_identity_t<Kind> kind) {
    return [&record, count, kind](int64_t amount) { (record.*count)(kind, Amount(amount)); };
}

// What the missions of pizza, bingo and wheel count.
template <class Record, class Holder, NamedEnum Kind>
std::map<Deed, std::function<void(int64_t)>> SeasonMissions(Record& record, void (Holder::*count)(Kind, int)) {
    return {{Deed::Login, For(record, count, Kind::Login)},
            {Deed::DefeatEnemy, For(record, count, Kind::KillEnemy)},
            {Deed::PlayBattle, For(record, count, Kind::StartBattle)},
            {Deed::OpenChest, For(record, count, Kind::GachaChest)}};
}

// Pizza, bingo and wheel are told of alike.
void TellTaken(int package) {
    On::BuyPackageSuccess.Post(package);
    On::OnChangePizza.Post();
}

EventKind BattleFood() {
    BattleFoodSave& save = Save::BattleFood;
    return {.Id = GameEvent::BattleFood,
            .Counts = SeasonMissions(save, &BattleFoodSave::StackMission),
            .Token = LootType::Pizza,
            .Gain = [](int amount) { save.IncreasePizza(amount); },
            .Packages = {.Rows = &Base::PizzaPackageTable,
                         .Source = "Pizza Package",
                         .Count =
                             [](int id) {
                                 save.BuyPackage(id);
                                 TellTaken(id);
                             }},
            .Dates = [] { return Season::Announced("Time_start_pizza_mode", "Time_end_pizza_mode", 1); },
            .Belongings = {Whole(save)},
            .Reset = [] { save.Reset(); },
            .Fix = [] { save.Fix(); },
            .EndTime = &save.EndTime};
}

EventKind Christmas() {
    ChristmasSave& save = Save::Christmas;
    auto count = &ChristmasSave::StackMission;
    return {.Id = GameEvent::Christmas,
            .Counts = {{Deed::OpenChest, For(save, count, ChristmasMissionType::OpenChest)},
                       {Deed::UpgradeEquipment, For(save, count, ChristmasMissionType::UpgradeEquipment)},
                       {Deed::PlayPvp, For(save, count, ChristmasMissionType::PlayPvp)}},
            .Token = LootType::ChristmasBox,
            .Gain = [](int amount) { save.AddGiftBox(amount); },
            .Packages = {.Rows = &Base::ChristmasExchange,
                         .Source = "Christmas Exchange",
                         .Count =
                             [](int id) {
                                 save.BuyExchange(id);
                                 On::BuyChristmasExchangeSuccess.Post(id);
                             },
                         .IsCounted = false},
            .Dates = Season::Christmas,
            .Belongings = {Whole(save)},
            .Reset = [] { save.Reset(); },
            .Fix = [] { save.Fix(); },
            .EndTime = &save.EndTime};
}

EventKind Halloween() {
    HalloweenSave& save = Save::Halloween;
    auto count = &HalloweenSave::StackMission;
    return {.Id = GameEvent::Halloween,
            .Counts = {{Deed::OpenChest, For(save, count, HalloweenMissionType::OpenChest)},
                       {Deed::UpgradeEquipment, For(save, count, HalloweenMissionType::UpgradeEquipment)},
                       {Deed::PlayBattle, For(save, count, HalloweenMissionType::PlayBattle)},
                       {Deed::PlayPvp, For(save, count, HalloweenMissionType::PlayPvp)},
                       {Deed::DefeatEnemy, For(save, count, HalloweenMissionType::DefeatEnemy)}},
            .Token = LootType::Pumpkin,
            .Gain = [](int amount) { save.AddPumpkin(amount); },
            .Packages = {.Rows = &Base::HalloweenPackageTable,
                         .Source = "Halloween Exchange",
                         .Count =
                             [](int id) {
                                 save.BuyExchange(id);
                                 On::BuyHalloweenExchangeSuccess.Post(id);
                             }},
            .Dates = [] { return Season::Announced("Time_start_halloween_event", "Time_end_halloween_event", 1); },
            .Belongings = {Whole(save)},
            .Reset = [] { save.Reset(); },
            .Fix = [] { save.Fix(); },
            .EndTime = &save.EndTime};
}

EventKind DailyBoss() {
    DailyBossSave& save = Save::DailyBoss;
    auto count = &DailyBossSave::StackMission;
    return {
        .Id = GameEvent::DailyBoss,
        .Counts = {{Deed::OpenChest, For(save, count, DailyBossMissionType::OpenChest)},
                   {Deed::UpgradeEquipment, For(save, count, DailyBossMissionType::UpgradeEquipment)},
                   {Deed::PlayBattle, For(save, count, DailyBossMissionType::PlayBattle)},
                   {Deed::PlayPvp, For(save, count, DailyBossMissionType::PlayPvp)},
                   {Deed::PlayDailyBoss, For(save, count, DailyBossMissionType::PlayDailyBoss)},
                   {Deed::DefeatEnemy, For(save, count, DailyBossMissionType::DefeatEnemy)}},
        .Token = LootType::DailyBoss,
        .Gain = [](int amount) { save.AddBossKilled(amount); },
        .Packages = {.Rows = &Base::DailyBossExchange,
                     .Source = "DailyBoss Exchange",
                     .Count =
                         [](int id) {
                             save.BuyExchange(id);
                             On::DailyBossBuyExchangeSuccess.Post(id);
                         }},
    };
}

EventKind Titan() {
    TitanSave& save = Save::Titan;
    auto count = &TitanSave::CompleteMission;
    return {
        .Id = GameEvent::Titan,
        .Counts = {{Deed::PlayTitan, For(save, count, TitanMissionType::PlayTitan)},
                   {Deed::KillTitan, For(save, count, TitanMissionType::KillTitanByPlayer)},
                   {Deed::DieByTitan, For(save, count, TitanMissionType::KillPlayerByTitan)},
                   {Deed::BecomeTitan, For(save, count, TitanMissionType::BecomeTitan)},
                   {Deed::BeFirstTitan, For(save, count, TitanMissionType::TopOne)}},
        .Token = LootType::MedalTitan,
        .Gain = [](int amount) { save.AddMedal(amount); },
        .Packages = {.Rows = &Base::TitanExchange,
                     .Source = "Titan Exchange",
                     .Count =
                         [](int id) {
                             save.BuyExchange(id);
                             On::TitanBuyExchangeSuccess.Post(id);
                             On::TitanChangeMedal.Post();
                         }},
    };
}

EventKind NewHero() {
    NewHeroModeSave& save = Save::NewHeroMode;
    auto count = &NewHeroModeSave::AddMission;
    return {.Id = GameEvent::NewHero,
            .Counts = {{Deed::OpenChest, For(save, count, NewHeroModeMissionType::OpenChest)},
                       {Deed::OpenBanner, For(save, count, NewHeroModeMissionType::OpenSChest)},
                       {Deed::UpgradeEquipment, For(save, count, NewHeroModeMissionType::UpgradeEquipment)},
                       {Deed::PlayBattle, For(save, count, NewHeroModeMissionType::PlayBattle)},
                       {Deed::PlayPvp, For(save, count, NewHeroModeMissionType::PlayPvp)},
                       {Deed::DefeatEnemy, For(save, count, NewHeroModeMissionType::DefeatEnemy)},
                       {Deed::SpendDiamonds, For(save, count, NewHeroModeMissionType::ConsumeDiamond)},
                       {Deed::SpendCoins, For(save, count, NewHeroModeMissionType::ConsumeCoin)}},
            .Token = LootType::MedalHeroMode,
            .Gain = [](int amount) { save.IncreaseMedal(amount); },
            .Packages = {.Rows = &Base::NewHeroModeExchange,
                         .Source = "New Hero Exchange",
                         .Count =
                             [](int id) {
                                 save.heroModeSave.BuyExchangeItem(id);
                                 On::NewHeroModeBuyExchangeSuccess.Post(id);
                                 On::NewHeroModeChangeMedal.Post();
                             }},
            .Dates = Season::NewHero,
            .Belongings = {Whole(save), Whole(Save::SBanner)},  // the draws on the banner are for its hero
            .Reset = [] { save.Reset(); },
            .Fix = [] { save.Fix(); },
            .EndTime = &save.EndTime};
}

EventKind Bingo() {
    return {.Id = GameEvent::Bingo,
            .Counts = SeasonMissions(Save::MissionBingoSave, &MissionBingoSave::StackMission),
            .Packages = {.Rows = &Base::BingoPackageTable,
                         .Source = "Bingo Package",
                         .Count =
                             [](int id) {
                                 Save::PackageBingoSave.BuyPackage(id);
                                 TellTaken(id);
                             }},
            .Dates = [] { return Season::Announced("time_start_bingo_event", "time_end_bingo_event"); },
            .Belongings = {Whole(Save::Bingo), Whole(Save::MissionBingoSave), Whole(Save::PackageBingoSave),
                           Part(BingoTickets)},
            .Reset = [] { Save::Bingo.Reset(); },
            .Fix = [] { Save::Bingo.Fix(); }};
}

EventKind Wheel() {
    return {.Id = GameEvent::Wheel,
            .Counts = SeasonMissions(Save::WheelOfFortuneMissionSave, &WheelOfFortuneMissionSave::StackMission),
            .Token = LootType::WheelOfFortuneCoin,
            .Gain = [](int amount) { Save::WheelOfFortuneSave.PlusCoinWheel(amount); },
            .Packages = {.Rows = &Base::WheelOfFortunePackageTable,
                         .Source = "Wheel Package",
                         .Count =
                             [](int id) {
                                 Save::WheelOfFortunePackageSave.BuyPackage(id);
                                 TellTaken(id);
                                 On::OnChangeCoinFortune.Post();
                             }},
            .Dates = [] { return Season::Announced("time_start_wheel_event", "time_end_wheel_event"); },
            .Belongings = {Whole(Save::WheelOfFortuneSave), Whole(Save::WheelOfFortuneMissionSave),
                           Whole(Save::WheelOfFortunePackageSave)},
            .Reset = [] { Save::WheelOfFortuneSave.ResetEvent(); },
            .Fix = [] { Save::WheelOfFortuneSave.Fix(); }};
}

EventKind BattlePass() {
    return {.Id = GameEvent::BattlePass,
            .Counts = {{Deed::DefeatEnemy, [](int64_t kills) { Save::BattlePassVaruziv.AddEnemy(int(kills)); }}},
            .Dates = [] { return Season::Announced("Time_Start_Banner_Varuziv", "Time_End_Banner_Varuziv"); },
            .Belongings = {Whole(Save::BattlePassVaruziv), Part(BattlePassOffer)},
            .Reset = [] { Save::BattlePassVaruziv.Reset(); },
            .Fix = [] {}};
}

EventKind HeroPassKind() {
    return {.Id = GameEvent::HeroPass,
            .Counts = {{Deed::DefeatEnemy, [](int64_t kills) { HeroPass().AddEnemy(int(kills)); }}},
            .Dates = [] { return Season::Announced("Time_Start_Banner_Rovaza", "Time_End_Banner_Rovaza"); },
            .Belongings = {Part(HeroPass)},
            .Reset = [] { HeroPass().Reset(); },
            .Fix = [] {}};
}
}  // namespace

const std::vector<EventKind>& EventKind::All() {
    static const std::vector<EventKind> all = {BattleFood(), Christmas(), Halloween(), DailyBoss(),  Titan(),
                                               NewHero(),    Bingo(),     Wheel(),     BattlePass(), HeroPassKind()};
    return all;
}

const EventKind& EventKind::Of(GameEvent event) { return *std::ranges::find(All(), event, &EventKind::Id); }

const EventKind* EventKind::WithToken(LootType type) {
    auto found =
        std::ranges::find_if(All(), [type](const EventKind& event) { return event.Gain && event.Token == type; });
    return found == All().end() ? nullptr : &*found;
}
