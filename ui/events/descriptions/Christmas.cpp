#include "save/events/Christmas.h"
#include "framework/Events.h"
#include "save/store/PurchaseProcess.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/events/descriptions/Alike.h"

namespace {
ChristmasSave& save = Save::Christmas;

void CountRun() {
    FirebaseManager::OnStartChristmas();
    save.Mission[ChristmasMissionType::PlayChristmas]++;
}

EventSpec Describe() {
    return {
        .Name = "UIEventChristmas",
        .Screen = "UIEventChristmas",
        .Season = "UIChristmas",
        .Window = EventWindow::Of(GameEvent::Christmas),
        .Ticket = {.Icon = "Ticket/Christmas",
                   .Count = [] { return save.Heart; },
                   .Spend = [] { save.SubtractHeart(); },
                   .Diamonds = [] { return Tuning().Christmas_PlayDiamondCost; }},
        .Run = {.Zone = Constant::ChristmasZoneId, .DropMul = Alike::DropMul(Base::ChristmasMode), .Count = CountRun},
        .TokenIcon = [] { return "Icon/ChristmasBox"; },
        .Track = Alike::EvenTrack(
            save, Base::ChristmasPass, save.GiftBox, [] { return Tuning().Christmas_GiftBoxPass; },
            PurchaseProductKey::QuarloPlenthChristmas_premium, "Christmas/UIPass_ChristmasBoxTab",
            [](int step) { On::ReceiveChristmasPass.Post(step); }),
        .Missions = {.Rows = Alike::DailyMissions(save, Base::ChristmasMission, Alike::DailyWay<ChristmasMissionType>),
                     .Mark = [](int id) { save.AcceptMission(id); },
                     .Claimed = [] { On::ClaimChristmasMission.Post(); },
                     .Gone = [](int id) { On::ClickGoOnChristmasMission.Post(Base::ChristmasMission[id].Type); },
                     .Source = "Christmas Mission"},
        .Packages = {.Event = EventDefinition::Get(GameEvent::Christmas),
                     .Taken = [](int id) { return save.GetExchange(id); }},
    };
}
const EventDescription description(GameEvent::Christmas, Describe);
}  // namespace
