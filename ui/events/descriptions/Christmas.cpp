#include "save/events/Christmas.h"
#include "framework/Events.h"
#include "save/store/PurchaseProcess.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
ChristmasSave& record = Save::Christmas;

void CountRun() {
    FirebaseManager::OnStartChristmas();
    record.Mission[ChristmasMissionType::PlayChristmas]++;
}

EventTicket CreateTicket() {
    return {.Icon = "Ticket/Christmas",
            .GetCount = [] { return record.Heart; },
            .SpendTicket = [] { record.SubtractHeart(); },
            .GetDiamondPrice = [] { return Tuning().Christmas_PlayDiamondCost; }};
}

RewardTrack CreatePass() {
    auto getStepCost = [] { return Tuning().Christmas_GiftBoxPass; };
    auto onClaimed = [](int step) { On::ReceiveChristmasPass.Post(step); };
    return EventSpecHelpers::MakeEvenRewardTrack(record, Base::ChristmasPass, &record.GiftBox, getStepCost,
                                                 PurchaseProductKey::QuarloPlenthChristmas_premium,
                                                 "Christmas/UIPass_ChristmasBoxTab", onClaimed);
}

std::vector<EventMission> GetMissions() {
    return EventSpecHelpers::GetDailyMissions(record, Base::ChristmasMission,
                                              EventSpecHelpers::GetScreenForDailyMission<ChristmasMissionType>);
}

MissionBoard CreateMissionBoard() {
    return {.GetMissions = GetMissions,
            .MarkClaimed = [](int missionId) { record.AcceptMission(missionId); },
            .OnClaimed = [] { On::ClaimChristmasMission.Post(); },
            .OnGoPressed =
                [](int missionId) { On::ClickGoOnChristmasMission.Post(Base::ChristmasMission[missionId].Type); },
            .Source = "Christmas Mission"};
}

PackageShop CreatePackageShop() {
    return {.Event = EventDefinition::Get(GameEvent::Christmas),
            .GetTakenCount = [](int packageId) { return record.GetExchange(packageId); }};
}

EventSpec CreateEventSpec() {
    return {.Name = "UIEventChristmas",
            .ScreenPath = "UIEventChristmas",
            .PassPanelPath = "UIChristmas",
            .Window = EventTimeWindow::Create(GameEvent::Christmas),
            .Ticket = CreateTicket(),
            .Run = {.Zone = Constant::ChristmasZoneId,
                    .GetDropMultiplier = EventSpecHelpers::MakeDropMultiplier(Base::ChristmasMode),
                    .CountRun = CountRun},
            .GetTokenIcon = [] { return "Icon/ChristmasBox"; },
            .Track = CreatePass(),
            .Missions = CreateMissionBoard(),
            .Packages = CreatePackageShop()};
}
const EventDescription description(GameEvent::Christmas, CreateEventSpec);
}  // namespace
