#include "save/events/EventDefinition.h"

#include "content/store/BattlePass.h"
#include "framework/Events.h"
#include "save/Loot.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "save/events/Bingo.h"
#include "save/events/Christmas.h"
#include "save/events/DailyBoss.h"
#include "save/events/EventPeriods.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/events/Pizza.h"
#include "save/events/Titan.h"
#include "save/events/Wheel.h"
#include "save/player/Chests.h"
#include "save/player/Offers.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "save/quests/BattlePass.h"

namespace {
uint64_t& BingoTickets() { return Save::User.Currency[CurrencyType::BingoTicket]; }
BattlePassCharacterSave& HeroPass() { return Save::BattlePassCharacterCollectionSave.Open(HeroType::Gojo); }

RecordPart WholeHeroPass() {
    return {.Write = [] { return WriteValue(HeroPass()); },
            .Read =
                [](const Value& from) {
                    BattlePassCharacterSave read;
                    ReadValue(from, read);
                    SanitizeStored(read);
                    HeroPass() = read;
                }};
}

// How often the battle pass was bought, once its offer has opened.
RecordPart BattlePassBought() {
    auto find = [] { return FindValue(Save::Offer.Dictionary, OfferType::BattlePass); };
    return {.Write = [find] { return find() ? WriteValue(find()->Buy) : Value(); },
            .Read =
                [find](const Value& from) {
                    if (!find()) return;
                    ReadValue(from, find()->Buy);
                    SanitizeStored(find()->Buy);
                }};
}

// Counts for the missions of that kind.
template <class Record, class Holder, class Kind, class Amount>
std::function<void(int64_t)> For(Record& record, void (Holder::*count)(Kind, Amount), std::type_identity_t<Kind> kind) {
    return [&record, count, kind](int64_t amount) { (record.*count)(kind, Amount(amount)); };
}

// What the missions of pizza, bingo and wheel count.
template <class Record, class Holder, NamedEnum Kind>
std::map<PlayerAction, std::function<void(int64_t)>> SeasonMissions(Record& record, void (Holder::*count)(Kind, int)) {
    return {{PlayerAction::Login, For(record, count, Kind::Login)},
            {PlayerAction::DefeatEnemy, For(record, count, Kind::KillEnemy)},
            {PlayerAction::PlayBattle, For(record, count, Kind::StartBattle)},
            {PlayerAction::OpenChest, For(record, count, Kind::GachaChest)}};
}

// Pizza, bingo and wheel are told of alike.
void TellTaken(int package) {
    On::BuyPackageSuccess.Post(package);
    On::OnChangePizza.Post();
}

// Gives him both sides of a pass up to that step, but for what he has taken.
template <class Pass, class Steps>
void TakeReached(Pass& pass, const Steps& steps, int reached, bool hasPremium) {
    std::vector<LootData> rewards;
    auto take = [&](int& received, const std::vector<LootData> PassStepEntity::*side) {
        while (received < reached) {
            const std::vector<LootData>& step = steps[++received].*side;
            rewards.insert(rewards.end(), step.begin(), step.end());
        }
    };
    take(pass.ReceivedFree, &PassStepEntity::Free);
    if (hasPremium) take(pass.ReceivedPremium, &PassStepEntity::Premium);
    Utils::GrantUnclaimed(rewards);
}

void TakeReached(KillPass& pass, const CountedPassTable& steps) {
    TakeReached(pass, steps, GetReachedStep(steps, pass.Enemy), pass.BoughtPremium);
}

// Claims for him what he has finished of missions with several targets.
template <class Record, class Rows>
void TakeFinished(Record& record, const Rows& rows) {
    std::vector<LootData> left;
    for (auto& row : rows) {
        auto* mission = record.GetMission(row.Id);
        while (mission && mission->Claim < int(row.Targets.size()) && row.Targets[mission->Claim] <= mission->Value)
            left.push_back(row.Rewards[mission->Claim++]);
    }
    Utils::GrantUnclaimed(left);
}

EventDefinition BattleFood() {
    BattleFoodSave& save = Save::BattleFood;
    return {.Id = GameEvent::BattleFood,
            .Announcement = {{.Start = {"Time_start_pizza_mode", "2023-09-15 00:00"},
                              .End = {"Time_end_pizza_mode", "2023-10-25 06:00"},
                              .GraceDays = 1}},
            .ActionCounters = SeasonMissions(save, &BattleFoodSave::StackMission),
            .Token = LootData(LootType::Pizza),
            .AddToken = [](int amount) { save.IncreasePizza(amount); },
            .GetTokenCount = [] { return save.NewPizzaAmount; },
            .Packages = {.Rows = &Base::PizzaPackageTable,
                         .Source = "Pizza Package",
                         .Count =
                             [](int id) {
                                 save.BuyPackage(id);
                                 TellTaken(id);
                             }},
            .Records = {RECORD(BattleFoodSave, BattleFood, "BattleFood", "BattleFood")},
            .Lasting = {RECORD(TicketPizzaCollectionSave, TicketPizza, "BonusPizzaTicket", "PizzaTicketBonus")},
            .GrantReachedRewards =
                [] {
                    if (EventPeriods::IsOpenToPlayer(GameEvent::BattleFood)) TakeFinished(save, Base::PizzaMissonTable);
                    save.CheckCanGet();
                    const bool hasPremium = WasAdFreeMemberAt(save.EndTime);  // for others an ad opens each reward
                    TakeReached(save, Base::MissionBattleFood, save.CanGet, hasPremium);
                },
            .Reset = [] { save.Reset(); },
            .Fix = [] { save.Fix(); },
            .GetEndTime = []() -> DateTime& { return save.EndTime; }};
}

EventDefinition Christmas() {
    ChristmasSave& save = Save::Christmas;
    auto count = &ChristmasSave::StackMission;
    return {
        .Id = GameEvent::Christmas,
        .GetCalendarSchedule = EventSchedule::GetChristmas,
        .ActionCounters = {{PlayerAction::OpenChest, For(save, count, ChristmasMissionType::OpenChest)},
                           {PlayerAction::UpgradeEquipment, For(save, count, ChristmasMissionType::UpgradeEquipment)},
                           {PlayerAction::PlayPvp, For(save, count, ChristmasMissionType::PlayPvp)}},
        .Token = LootData(LootType::ChristmasBox),
        .AddToken = [](int amount) { save.AddGiftBox(amount); },
        .GetTokenCount = [] { return save.GiftBox; },
        .Packages = {.Rows = &Base::ChristmasExchange,
                     .Source = "Christmas Exchange",
                     .Count =
                         [](int id) {
                             save.BuyExchange(id);
                             On::BuyChristmasExchangeSuccess.Post(id);
                         },
                     .IsCounted = false},
        .PassName = "EventMode/event_1",
        .UnlockPass = [] { return save.BuyPremium(); },
        .GrantUnclaimed = [] { save.GrantUnclaimed(); },
        .Records = {RECORD(ChristmasSave, Christmas, "Christmas", "Christmas")},
        .GrantReachedRewards =
            [] {
                save.CheckCanGet(Tuning().Christmas_GiftBoxPass);
                TakeReached(save, Base::ChristmasPass, save.CanGet, save.BoughtPremium);
            },
        .Reset = [] { save.Reset(); },
        .Fix = [] { save.Fix(); },
        .GetEndTime = []() -> DateTime& { return save.EndTime; }};
}

EventDefinition Halloween() {
    HalloweenSave& save = Save::Halloween;
    auto count = &HalloweenSave::StackMission;
    return {
        .Id = GameEvent::Halloween,
        .Announcement = {{.Start = {"Time_start_halloween_event", "2023-09-20 00:00"},
                          .End = {"Time_end_halloween_event", "2023-10-25 06:00"},
                          .GraceDays = 1}},
        .ActionCounters = {{PlayerAction::OpenChest, For(save, count, HalloweenMissionType::OpenChest)},
                           {PlayerAction::UpgradeEquipment, For(save, count, HalloweenMissionType::UpgradeEquipment)},
                           {PlayerAction::PlayBattle, For(save, count, HalloweenMissionType::PlayBattle)},
                           {PlayerAction::PlayPvp, For(save, count, HalloweenMissionType::PlayPvp)},
                           {PlayerAction::DefeatEnemy, For(save, count, HalloweenMissionType::DefeatEnemy)}},
        .Token = LootData(LootType::Pumpkin),
        .AddToken = [](int amount) { save.AddPumpkin(amount); },
        .GetTokenCount = [] { return save.NewPumpkin; },
        .Packages = {.Rows = &Base::HalloweenPackageTable,
                     .Source = "Halloween Exchange",
                     .Count =
                         [](int id) {
                             save.BuyExchange(id);
                             On::BuyHalloweenExchangeSuccess.Post(id);
                         }},
        .PassName = "EventMode/event_2",
        .UnlockPass = [] { return save.BuyPremium(); },
        .GrantUnclaimed = [] { save.GrantUnclaimed(); },
        .Records = {RECORD(HalloweenSave, Halloween, "Halloween", "Halloween")},
        .Lasting = {RECORD(BonusTicketHalloweenCollectionSave, BonusTicketHalloween, "BonusHalloweenTicket",
                           "BonusHalloweenTicket")},
        .GrantReachedRewards =
            [] {
                save.CheckCanGet(Tuning().PumpkinHaloweenPass);
                TakeReached(save, Base::HalloweenPass, save.CanGet, save.BoughtPremium);
            },
        .Reset = [] { save.Reset(); },
        .Fix = [] { save.Fix(); },
        .GetEndTime = []() -> DateTime& { return save.EndTime; }};
}

EventDefinition DailyBoss() {
    DailyBossSave& save = Save::DailyBoss;
    auto count = &DailyBossSave::StackMission;
    return {
        .Id = GameEvent::DailyBoss,
        .ActionCounters = {{PlayerAction::OpenChest, For(save, count, DailyBossMissionType::OpenChest)},
                           {PlayerAction::UpgradeEquipment, For(save, count, DailyBossMissionType::UpgradeEquipment)},
                           {PlayerAction::PlayBattle, For(save, count, DailyBossMissionType::PlayBattle)},
                           {PlayerAction::PlayPvp, For(save, count, DailyBossMissionType::PlayPvp)},
                           {PlayerAction::PlayDailyBoss, For(save, count, DailyBossMissionType::PlayDailyBoss)},
                           {PlayerAction::DefeatEnemy, For(save, count, DailyBossMissionType::DefeatEnemy)}},
        .Token = LootData(LootType::DailyBoss),
        .AddToken = [](int amount) { save.AddBossKilled(amount); },
        .GetTokenCount = [] { return save.NumberBossKilled; },
        .Packages = {.Rows = &Base::DailyBossExchange,
                     .Source = "DailyBoss Exchange",
                     .Count =
                         [](int id) {
                             save.BuyExchange(id);
                             On::DailyBossBuyExchangeSuccess.Post(id);
                         }},
        .PassName = "EventMode/event_3",
        .UnlockPass = [] { return save.BuyPremium(); },
        .GrantUnclaimed = [] { save.GrantUnclaimed(); },
        .Records = {RECORD(DailyBossSave, DailyBoss, "DailyBoss", "DailyBoss")},
        .Lasting = {RECORD(BossHunterTicketCollectionSave, BossHunterTicket, "BonusBossHunterTicket",
                           "BossTicketBonus")},
    };
}

EventDefinition Titan() {
    TitanSave& save = Save::Titan;
    auto count = &TitanSave::CompleteMission;
    return {
        .Id = GameEvent::Titan,
        .ActionCounters = {{PlayerAction::PlayTitan, For(save, count, TitanMissionType::PlayTitan)},
                           {PlayerAction::KillTitan, For(save, count, TitanMissionType::KillTitanByPlayer)},
                           {PlayerAction::DieToTitan, For(save, count, TitanMissionType::KillPlayerByTitan)},
                           {PlayerAction::BecomeTitan, For(save, count, TitanMissionType::BecomeTitan)},
                           {PlayerAction::WinTitanBattle, For(save, count, TitanMissionType::TopOne)}},
        .Token = LootData(LootType::MedalTitan),
        .AddToken = [](int amount) { save.AddMedal(amount); },
        .GetTokenCount = [] { return save.Medal; },
        .Packages = {.Rows = &Base::TitanExchange,
                     .Source = "Titan Exchange",
                     .Count =
                         [](int id) {
                             save.BuyExchange(id);
                             On::TitanBuyExchangeSuccess.Post(id);
                             On::TitanChangeMedal.Post();
                         }},
        .Records = {RECORD(TitanSave, Titan, "Titan", "Titan")},
        .Lasting = {RECORD(TicketTitanCollectionSave, TicketTitan, "BonusTitanTicket", "TitanTicketBonus")},
    };
}

EventDefinition NewHero() {
    NewHeroModeSave& save = Save::NewHeroMode;
    auto count = &NewHeroModeSave::AddMission;
    return {
        .Id = GameEvent::NewHero,
        .GetCalendarSchedule = EventSchedule::GetNewHero,
        .ActionCounters = {{PlayerAction::OpenChest, For(save, count, NewHeroModeMissionType::OpenChest)},
                           {PlayerAction::OpenBanner, For(save, count, NewHeroModeMissionType::OpenSChest)},
                           {PlayerAction::UpgradeEquipment, For(save, count, NewHeroModeMissionType::UpgradeEquipment)},
                           {PlayerAction::PlayBattle, For(save, count, NewHeroModeMissionType::PlayBattle)},
                           {PlayerAction::PlayPvp, For(save, count, NewHeroModeMissionType::PlayPvp)},
                           {PlayerAction::DefeatEnemy, For(save, count, NewHeroModeMissionType::DefeatEnemy)},
                           {PlayerAction::SpendDiamonds, For(save, count, NewHeroModeMissionType::ConsumeDiamond)},
                           {PlayerAction::SpendCoins, For(save, count, NewHeroModeMissionType::ConsumeCoin)}},
        .Token = LootData(LootType::MedalHeroMode),
        .AddToken = [](int amount) { save.IncreaseMedal(amount); },
        .GetTokenCount = [] { return save.heroModeSave.Medal; },
        .Packages = {.Rows = &Base::NewHeroModeExchange,
                     .Source = "New Hero Exchange",
                     .Count =
                         [](int id) {
                             save.heroModeSave.BuyExchangeItem(id);
                             On::NewHeroModeBuyExchangeSuccess.Post(id);
                             On::NewHeroModeChangeMedal.Post();
                         }},
        // The draws on the banner are for its hero.
        .Records = {RECORD(NewHeroModeSave, NewHeroMode, "NewHeroModeSave", "HeroMode"),
                    RECORD(SBannersSave, SBanner, "SBanner", "SBanner")},
        .Lasting = {RECORD(TicketNewHeroCollectionSave, TicketNewHero, "BonusNewHeroTicket", "NewHeroTicketBonus")},
        .GrantReachedRewards =
            [] {
                if (!EventPeriods::IsOpenToPlayer(GameEvent::NewHero)) return;
                // The operator may have changed the list of heroes since the player made the draws, so the dates
                // can lead to another hero. Fix() inserts the hero of the next period afterwards.
                const DateTime periodStart = EventPeriods::GetOpen(GameEvent::NewHero).Start;
                const std::optional<int> drawnHero = Save::SBanner.MostDrawnHero(periodStart);
                Base::SetBannerHero(drawnHero.value_or(Save::RemoteConfig.HeroBannerS(periodStart)));
                Utils::GrantUnclaimed(save.heroModeSave.ClaimFinishedMissions());
            },
        .Reset =
            [] {
                save.Reset();
                Save::SBanner.ResetDraws();
            },
        .Fix = [] { save.Fix(); },
        .GetEndTime = []() -> DateTime& { return save.EndTime; }};
}

EventDefinition Bingo() {
    return {.Id = GameEvent::Bingo,
            .Announcement = {{.Start = {"time_start_bingo_event", "2023-09-20 00:00"},
                              .End = {"time_end_bingo_event", "2023-10-25 06:00"}}},
            .ActionCounters = SeasonMissions(Save::MissionBingoSave, &MissionBingoSave::StackMission),
            .Token = LootData(CurrencyType::BingoTicket, 0),
            .AddToken = [](int amount) { BingoTickets() += amount; },
            .GetTokenCount = [] { return int(BingoTickets()); },
            .Packages = {.Rows = &Base::BingoPackageTable,
                         .Source = "Bingo Package",
                         .Count =
                             [](int id) {
                                 Save::PackageBingoSave.BuyPackage(id);
                                 TellTaken(id);
                             }},
            .Records = {RECORD(BingoSave, Bingo, "Bingo", "Bingo"),
                        RECORD(MissionBingoSave, MissionBingoSave, "BingoMission", "BingoMission"),
                        RECORD(PackageBingoSave, PackageBingoSave, "PackageBingo", "PackageBingo")},
            .GrantReachedRewards =
                [] {
                    TakeFinished(Save::MissionBingoSave, Base::BingoMissionTable);
                    Save::Bingo.GrantUnclaimed();
                },
            .Reset = [] { Save::Bingo.Reset(); },
            .Fix = [] { Save::Bingo.Fix(); }};
}

EventDefinition Wheel() {
    auto& missions = Save::WheelOfFortuneMissionSave;
    return {.Id = GameEvent::Wheel,
            .Announcement = {{.Start = {"time_start_wheel_event", "2023-09-20 00:00"},
                              .End = {"time_end_wheel_event", "2023-10-25 06:00"}}},
            .ActionCounters = SeasonMissions(missions, &WheelOfFortuneMissionSave::StackMission),
            .Token = LootData(WheelOfFortuneCoin),
            .AddToken = [](int amount) { Save::WheelOfFortuneSave.PlusCoinWheel(amount); },
            .GetTokenCount = [] { return Save::WheelOfFortuneSave.CoinWheelOfFortune; },
            .Packages = {.Rows = &Base::WheelOfFortunePackageTable,
                         .Source = "Wheel Package",
                         .Count =
                             [](int id) {
                                 Save::WheelOfFortunePackageSave.BuyPackage(id);
                                 TellTaken(id);
                                 On::OnChangeCoinFortune.Post();
                             }},
            .Records = {RECORD(WheelOfFortuneSave, WheelOfFortuneSave, "WheelOfFortuneEvent", "WheelOfFortune"),
                        RECORD(WheelOfFortuneMissionSave, WheelOfFortuneMissionSave, "WheelOfFortuneMission",
                               "WheelOfFortuneMission"),
                        RECORD(WheelOfFortunePackageSave, WheelOfFortunePackageSave, "PackageWheel",
                               "WheelOfFortunePackage")},
            .Lasting = {RECORD(WheelOfFortuneBonusCoinCollectionSave, WheelOfFortuneBonusCoinCollectionSave,
                               "BonusCoinWheel", "WheelOfFortuneBonusCoinCollection")},
            .GrantReachedRewards = [] { TakeFinished(missions, Base::WheelOfFortuneMissionTable); },
            .Reset = [] { Save::WheelOfFortuneSave.ResetEvent(); },
            .Fix = [] { Save::WheelOfFortuneSave.Fix(); }};
}

EventDefinition BattlePass() {
    return {.Id = GameEvent::BattlePass,
            .Announcement = {{.Start = {"Time_Start_Banner_Varuziv", "2023-11-07 06:00"},
                              .End = {"Time_End_Banner_Varuziv", "2023-11-07 06:00"}}},
            .ActionCounters = {{PlayerAction::DefeatEnemy,
                                [](int64_t kills) { Save::BattlePassVaruziv.AddEnemy(int(kills)); }}},
            .PassName = "BattlePass/Varuziv",
            .UnlockPass =
                [] {
                    if (!Save::Offer.CheckOfferIsOwn(OfferType::BattlePass))
                        Save::Offer.CountPurchase(OfferType::BattlePass);
                    const bool isNew = Save::BattlePassVaruziv.BuyPremium();
                    On::BuyOffer.Post(OfferType::BattlePass);
                    return isNew;
                },
            .Records = {RECORD(BattlePassSave, BattlePassVaruziv, "BattlePass", "BattlePass")},
            .Parts = {BattlePassBought()},
            .GrantReachedRewards = [] { TakeReached(Save::BattlePassVaruziv, Base::BattlePass); },
            .Reset = [] { Save::BattlePassVaruziv.Reset(); },
            .Fix = [] {}};
}

EventDefinition HeroPassKind() {
    return {.Id = GameEvent::HeroPass,
            .Announcement = {{.Start = {"Time_Start_Banner_Rovaza", "2023-11-07 06:00"},
                              .End = {"Time_End_Banner_Rovaza", "2023-12-06 06:00"}}},
            .ActionCounters = {{PlayerAction::DefeatEnemy, [](int64_t kills) { HeroPass().AddEnemy(int(kills)); }}},
            .PassName = "BattlePass/Rovaza",
            .UnlockPass =
                [] {
                    const bool isNew = HeroPass().BuyPremiumSuccess();
                    On::BuyBattlePassCharacter.Post(HeroType::Gojo);
                    return isNew;
                },
            .Parts = {WholeHeroPass()},
            .Lasting = {RECORD(BattlePassCharacterCollectionSave, BattlePassCharacterCollectionSave,
                               "BattlePassCharacter", "BattlePassCharacterCollection")},
            .GrantReachedRewards = [] { TakeReached(HeroPass(), Base::BattlePassRovaza); },
            .Reset = [] { HeroPass().Reset(); },
            .Fix = [] {}};
}
}  // namespace

int EventDefinition::CountTokens(const std::vector<LootData>& rewards) const {
    int tokens = 0;
    for (const LootData& reward : rewards) {
        const CurrencyData *currency = reward.Currency(), *own = Token.Currency();
        bool isToken = AddToken && reward.Type == Token.Type && (!own || own->Type == currency->Type);
        if (isToken) tokens += int(currency ? currency->Value : reward.Number());
    }
    return tokens;
}

void EventDefinition::RemoveTokens(std::vector<LootData>& rewards) const {
    std::erase_if(rewards, [this](const LootData& reward) { return CountTokens({reward}) > 0; });
}

int EventDefinition::RemoveAllTokens() const {
    const int tokens = GetTokenCount ? GetTokenCount() : 0;
    AddTokens(-tokens);
    return tokens;
}

void EventDefinition::AddTokens(int tokens) const {
    if (tokens != 0) AddToken(tokens);
}

Value EventDefinition::WriteRecords() const {
    Value::List kept;
    for (const StoredRecord& record : Records) kept.push_back(record.Write());
    for (const RecordPart& part : Parts) kept.push_back(part.Write());
    return kept;
}

EventSchedule EventDefinition::GetSchedule() const {
    if (GetCalendarSchedule) return GetCalendarSchedule();
    return EventSchedule::FromRemoteConfig(Announcement->Start.Name, Announcement->End.Name, Announcement->GraceDays);
}

const std::vector<EventDefinition>& EventDefinition::GetAll() {
    static const std::vector<EventDefinition> all = {BattleFood(), Christmas(),   Halloween(), DailyBoss(),
                                                     Titan(),      NewHero(),     Bingo(),     Wheel(),
                                                     BattlePass(), HeroPassKind()};
    return all;
}

const EventDefinition& EventDefinition::Get(GameEvent event) {
    return *std::ranges::find(GetAll(), event, &EventDefinition::Id);
}

const EventDefinition* EventDefinition::FindByToken(LootType type) {
    auto found = std::ranges::find_if(
        GetAll(), [type](const EventDefinition& event) { return event.AddToken && event.Token.Type == type; });
    return found == GetAll().end() ? nullptr : &*found;
}
