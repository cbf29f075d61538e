// Defines the Christmas event.
#include "save/events/Christmas.h"

#include "framework/Events.h"
#include "save/Tuning.h"
#include "save/events/DefineEvent.h"

namespace {
void RecordPackagePurchase(int packageId) {
    Save::Christmas.BuyExchange(packageId);
    On::BuyChristmasExchangeSuccess.Post(packageId);
}

void GrantReachedRewards() {
    Save::Christmas.CheckCanGet(Tuning().Christmas_GiftBoxPass);
    GrantPassRewards(Save::Christmas, Base::ChristmasPass, Save::Christmas.CanGet, Save::Christmas.BoughtPremium);
}
}  // namespace

EventDefinition DefineChristmas() {
    using Mission = ChristmasMissionType;
    return {.Id = GameEvent::Christmas,
            .GetCalendarSchedule = EventSchedule::GetChristmasSchedule,
            .ActionCounters = CreateActionCounters(Save::Christmas, &ChristmasSave::StackMission,
                                                   {{PlayerAction::OpenChest, Mission::OpenChest},
                                                    {PlayerAction::UpgradeEquipment, Mission::UpgradeEquipment},
                                                    {PlayerAction::PlayPvp, Mission::PlayPvp}}),
            .Token = LootData(LootType::ChristmasBox),
            .AddToken = [](int giftBoxes) { Save::Christmas.AddGiftBox(giftBoxes); },
            .GetTokenCount = [] { return Save::Christmas.GiftBox; },
            .Packages = {.Rows = &Base::ChristmasExchange,
                         .Source = "Christmas Exchange",
                         .RecordPurchase = RecordPackagePurchase,
                         .CountsAsSpentMoney = false},
            .PassNameTextKey = "EventMode/event_1",
            .UnlockPremium = [] { return Save::Christmas.BuyPremium(); },
            .GrantUnclaimedMissionRewards = [] { Save::Christmas.GrantUnclaimedMissionRewards(); },
            .PeriodRecords = {RECORD(ChristmasSave, Christmas, .StorageKey = "Christmas", .CloudName = "Christmas")},
            .GrantReachedRewards = GrantReachedRewards,
            .ResetPeriodData = [] { Save::Christmas.Reset(); },
            .SetEndTime = [](DateTime end) { Save::Christmas.EndTime = end; }};
}
