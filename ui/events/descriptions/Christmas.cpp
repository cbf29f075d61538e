#include "save/events/Christmas.h"
#include "framework/Events.h"
#include "save/store/PurchaseProcess.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
ChristmasSave& save = Save::Christmas;

void CountRun() {
    FirebaseManager::OnStartChristmas();
    save.Mission[ChristmasMissionType::PlayChristmas]++;
}

EventSpec Describe() {
    return {
        .Name = "UIEventChristmas",
        .ScreenPath = "UIEventChristmas",
        .SeasonPath = "UIChristmas",
        .Window = EventTimeWindow::Create(GameEvent::Christmas),
        .Ticket = {.Icon = "Ticket/Christmas",
                   .GetCount = [] { return save.Heart; },
                   .SpendTicket = [] { save.SubtractHeart(); },
                   .GetDiamondPrice = [] { return Tuning().Christmas_PlayDiamondCost; }},
        .Run = {.Zone = Constant::ChristmasZoneId,
                .GetDropMultiplier = EventSpecHelpers::MakeDropMultiplier(Base::ChristmasMode),
                .CountRun = CountRun},
        .GetTokenIcon = [] { return "Icon/ChristmasBox"; },
        .Track = EventSpecHelpers::MakeEvenRewardTrack(
            save, Base::ChristmasPass, save.GiftBox, [] { return Tuning().Christmas_GiftBoxPass; },
            PurchaseProductKey::QuarloPlenthChristmas_premium, "Christmas/UIPass_ChristmasBoxTab",
            [](int step) { On::ReceiveChristmasPass.Post(step); }),
        .Missions = {
            .GetMissions = EventSpecHelpers::MakeDailyMissionGetter(
                save, Base::ChristmasMission, EventSpecHelpers::GetDailyMissionDestination<ChristmasMissionType>),
            .MarkClaimed = [](int id) { save.AcceptMission(id); },
            .OnClaimed = [] { On::ClaimChristmasMission.Post(); },
            .OnGoPressed = [](int id) { On::ClickGoOnChristmasMission.Post(Base::ChristmasMission[id].Type); },
            .Source = "Christmas Mission"},
        .Packages = {.Event = EventDefinition::Get(GameEvent::Christmas),
                     .GetTakenCount = [](int id) { return save.GetExchange(id); }},
    };
}
const EventDescription description(GameEvent::Christmas, Describe);
}  // namespace
