// The player's progress in the Christmas event, followed by the definition of this event.
#include "save/events/Christmas.h"

#include "framework/Events.h"
#include "save/Tuning.h"
#include "save/events/DefineEvent.h"
#include "save/events/EventSchedule.h"

ChristmasSave Save::Christmas;

void ChristmasSave::CheckCanGet(int giftsPerPassStep) {
    CanGet = GetReachedStep(GiftBox, giftsPerPassStep, Base::ChristmasPass.size());
}

int ChristmasSave::TrackingChristmasPassLevelUp(int giftsPerPassStep) {
    const int previousStep = CanGet;
    CheckCanGet(giftsPerPassStep);
    return std::max(CanGet - previousStep, 0);
}

void ChristmasSave::AddGiftBox(int count) {
    GiftBox += count;
    On::ChangeChristmasGiftbox.Post(GiftBox);
}

void ChristmasSave::Reset() {
    ResetPassProgress();
    GiftBox = 0;
    Heart = Constant::MaxHeart;
    TrySantaClaus = 1;
    Save::MarkRecordsChanged();
}

void ChristmasSave::NextDay() {
    Heart = Constant::MaxHeart;
    TrySantaClaus = 1;
    ResetDailyProgress();
}

void ChristmasSave::Fix() {
    GetDailyMissions().AddMissingMissions();
    ChristmasEnable = EventSchedule::GetChristmasSchedule().IsActive();
}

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
