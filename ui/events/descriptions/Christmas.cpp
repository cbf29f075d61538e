// Describes the Christmas event for the menu. CreateEventSpec() at the end lists the parts of the event, and the
// functions before it describe them. The record calls tickets `Heart`.
#include "save/events/Christmas.h"
#include "framework/Events.h"
#include "save/store/PurchaseProcess.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
// Reports the run to analytics and raises the counter that GetMissions() reads as the progress of
// PlayChristmas missions.
void CountRun() {
    FirebaseManager::OnStartChristmas();
    Save::Christmas.Mission[ChristmasMissionType::PlayChristmas]++;
}

EventTicket CreateTicket() {
    // The ticket count and the diamond price are looked up on each call, so changes to the record
    // or the tuning take effect without a new spec.
    return {.Icon = "Ticket/Christmas",
            .GetCount = [] { return Save::Christmas.Heart; },
            .SpendTicket = [] { Save::Christmas.SubtractHeart(); },
            .GetDiamondPrice = [] { return Tuning().Christmas_PlayDiamondCost; }};
}

// `pass` may be a local variable because MakeEvenRewardTrack() copies its functions and texts. The
// step table and the record are only referenced, so both must outlive the track.
RewardTrack CreatePass() {
    const EventSpecHelpers::EvenRewardTrack pass{.Steps = Base::ChristmasPass,
                                                 .GetStepCost = [] { return Tuning().Christmas_GiftBoxPass; },
                                                 .GetCollectedPoints = [] { return Save::Christmas.GiftBox; },
                                                 .Product = PurchaseProductKey::QuarloPlenthChristmas_premium,
                                                 .Caption = "Christmas/UIPass_ChristmasBoxTab",
                                                 .OnClaimed = [](int step) { On::ReceiveChristmasPass.Post(step); }};
    return EventSpecHelpers::MakeEvenRewardTrack(Save::Christmas, pass);
}

// Each row gives one mission with its first reward. The claimed state is read with State.at(), so
// the record needs an entry for every row ID.
std::vector<EventMission> GetMissions() {
    return EventSpecHelpers::GetDailyMissions(Save::Christmas, Base::ChristmasMission,
                                              EventSpecHelpers::GetScreenForDailyMission<ChristmasMissionType>);
}

MissionBoard CreateMissionBoard() {
    // OnGoPressed uses the mission ID directly as the key into the ChristmasMission table, so IDs
    // and table positions must stay in step. The posted event carries the mission's type, not its
    // ID.
    return {.GetMissions = GetMissions,
            .MarkClaimed = [](int missionId) { Save::Christmas.AcceptMission(missionId); },
            .OnClaimed = [] { On::ClaimChristmasMission.Post(); },
            .OnGoPressed =
                [](int missionId) { On::ClickGoOnChristmasMission.Post(Base::ChristmasMission[missionId].Type); },
            .Source = "Christmas Mission"};
}

PackageShop CreatePackageShop() {
    // The record itself counts the taken packages here, so MakeClaimCounter() isn't needed.
    return {.Event = EventDefinition::Get(GameEvent::Christmas),
            .GetTakenCount = [](int packageId) { return Save::Christmas.GetExchange(packageId); }};
}

EventSpec CreateEventSpec() {
    // Designated initializers must follow the order in which EventSpec declares its fields, or the
    // code doesn't compile. The drop multiplier keeps a reference to the ChristmasMode table and
    // picks the row by difficulty.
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

// Registers the event, so that the menu shows it.
const EventDescription description(GameEvent::Christmas, CreateEventSpec);
}  // namespace
