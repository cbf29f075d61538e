#include "ui/events/passes/KillPassSpec.h"

#include "content/store/BattlePass.h"
#include "content/store/Offer.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"

namespace {
template <class Offer>
KillPassSpec CreateSpec(GameEvent event, BattlePassProgress& record, const CountedPassTable& steps, const Offer& offer,
                        const char* offerPanel, const char* rewardSource) {
    const RewardTrack track{.Saved = RewardTrack::SavedProgress::Create(record),
                            .GetStepCount = [&steps] { return steps.size(); },
                            .GetStep = [&steps](int step) -> const PassStepEntity& { return steps[step]; },
                            .GetStepCost = [&steps](int step) { return steps[step].Need; },
                            .Total = record.Enemy,
                            .BoughtPremium = &record.BoughtPremium,
                            .Product = offer.Product,
                            .Caption = "BattlePass/Caption",
                            .LockToast = "Kill more enemies to unlock this reward",
                            .Source = rewardSource,
                            .OnClaimed = [](int step) { On::ReceiveBattlePass.Post(step); },
                            .OfferPanel = offerPanel,
                            .ShadesTitles = true};
    return {.Event = event,
            .Record = record,
            .Window = EventTimeWindow::Create(event),
            .Track = track,
            .Reward = offer.Reward,
            .XValue = offer.XValue};
}
}  // namespace

KillPassSpec KillPassSpec::Create(GameEvent pass) {
    if (pass == GameEvent::BattlePass)
        return CreateSpec(GameEvent::BattlePass, Save::BattlePassVaruziv, Base::BattlePass,
                          Base::Offer[OfferType::BattlePass], UISceneLoader::OfferBattlePass, "Battle Pass");
    constexpr HeroType passHero = HeroType::Gojo;
    return CreateSpec(GameEvent::HeroPass, Save::BattlePassCharacterCollectionSave.Open(passHero),
                      Base::BattlePassRovaza, Base::OfferBattlePassCharacterTable[passHero],
                      ViewConfig::OfferBatllePassRovaza, "Battle Pass Character");
}
