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
            .CollectedPoints = &record.Enemy,
            .PremiumPurchaseFlag = &record.BoughtPremium,
            .Caption = "BattlePass/Caption",
            .LockToast = "Kill more enemies to unlock this reward",
            .OnClaimed = [](int step) { On::ReceiveBattlePass.Post(step); },
            .DarkensTitlesAfterClaim = true};
}

KillPassSpec CreateBattlePass() {
    BattlePassProgress& record = Save::BattlePassVaruziv;
    const auto& offer = Base::Offer[OfferType::BattlePass];
    RewardTrack track = CreateTrack(record, Base::BattlePass);
    track.Product = offer.Product;
    track.Source = "Battle Pass";
    track.OfferPanel = UISceneLoader::OfferBattlePass;
    return {.Event = GameEvent::BattlePass,
            .Record = record,
            .Window = EventTimeWindow::Create(GameEvent::BattlePass),
            .Track = track,
            .Reward = offer.Reward,
            .ValueFactor = offer.XValue};
}

KillPassSpec CreateHeroPass() {
    constexpr HeroType passHero = HeroType::Gojo;
    BattlePassProgress& record = Save::BattlePassCharacterCollectionSave.Open(passHero);
    const auto& offer = Base::OfferBattlePassCharacterTable[passHero];
    RewardTrack track = CreateTrack(record, Base::BattlePassRovaza);
    track.Product = offer.Product;
    track.Source = "Battle Pass Character";
    track.OfferPanel = ViewConfig::OfferBatllePassRovaza;
    return {.Event = GameEvent::HeroPass,
            .Record = record,
            .Window = EventTimeWindow::Create(GameEvent::HeroPass),
            .Track = track,
            .Reward = offer.Reward,
            .ValueFactor = offer.XValue};
}
}  // namespace

KillPassSpec KillPassSpec::Create(GameEvent pass) {
    return pass == GameEvent::BattlePass ? CreateBattlePass() : CreateHeroPass();
}
