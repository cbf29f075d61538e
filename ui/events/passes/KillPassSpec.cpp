#include "ui/events/passes/KillPassSpec.h"

#include "content/store/BattlePass.h"
#include "content/store/Offer.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"

namespace {
// Returns the steps of a pass and the player's progress. The caller adds the data of the offer.
RewardTrack CreateTrack(BattlePassProgress& record, const CountedPassTable& steps) {
    return {.Saved = RewardTrack::SavedProgress::Create(record),
            .GetStepCount = [&steps] { return steps.size(); },
            .GetStep = [&steps](int step) -> const PassStepEntity& { return steps[step]; },
            .GetStepCost = [&steps](int step) { return steps[step].Need; },
            .GetCollectedPoints = [&record] { return record.Enemy; },  // the number of kills
            .PremiumPurchaseFlag = &record.BoughtPremium,
            .Caption = "BattlePass/Caption",
            .LockToast = "Kill more enemies to unlock this reward",
            .OnClaimed = [](int step) { On::ReceiveBattlePass.Post(step); },
            .DarkensTitlesAfterClaim = true};
}

// Returns a pass whose premium rewards are sold by `offer`, a row of an offer table.
KillPassSpec CreatePass(GameEvent event, BattlePassProgress& record, RewardTrack track, const auto& offer) {
    track.Product = offer.Product;
    return {.Event = event,
            .Record = record,
            .Window = EventTimeWindow::Create(event),
            .Track = std::move(track),
            .Reward = offer.Reward,
            .ValueFactor = offer.XValue};
}

KillPassSpec CreateBattlePass() {
    BattlePassProgress& record = Save::BattlePassVaruziv;
    RewardTrack track = CreateTrack(record, Base::BattlePass);
    track.Source = "Battle Pass";
    track.OfferPanel = UISceneLoader::OfferBattlePass;
    return CreatePass(GameEvent::BattlePass, record, track, Base::Offer[OfferType::BattlePass]);
}

KillPassSpec CreateHeroPass() {
    constexpr HeroType hero = HeroType::Gojo;
    BattlePassProgress& record = Save::BattlePassCharacterCollectionSave.Open(hero);
    RewardTrack track = CreateTrack(record, Base::BattlePassRovaza);
    track.Source = "Battle Pass Character";
    track.OfferPanel = ViewConfig::OfferBatllePassRovaza;
    return CreatePass(GameEvent::HeroPass, record, track, Base::OfferBattlePassCharacterTable[hero]);
}
}  // namespace

KillPassSpec KillPassSpec::Create(GameEvent passEvent) {
    return passEvent == GameEvent::BattlePass ? CreateBattlePass() : CreateHeroPass();
}
