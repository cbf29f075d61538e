#include "ui/events/passes/KillPassSpec.h"

#include "content/store/BattlePass.h"
#include "content/store/Offer.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"

namespace {
template <class Offer>
KillPassSpec Describe(GameEvent event, BattlePassProgress& pass, const CountedPassTable& levels, const Offer& offer,
                      const char* offerPanel, const char* source) {
    RewardTrack track{.Saved = RewardTrack::SavedProgress::Create(pass),
                      .GetStepCount = [&levels] { return levels.size(); },
                      .GetStep = [&levels](int level) -> const PassStepEntity& { return levels[level]; },
                      .GetStepCost = [&levels](int level) { return levels[level].Need; },
                      .Total = pass.Enemy,
                      .BoughtPremium = &pass.BoughtPremium,
                      .Product = offer.Product,
                      .Caption = "BattlePass/Caption",
                      .LockToast = "Kill more enemies to unlock this reward",
                      .Source = source,
                      .OnClaimed = [](int level) { On::ReceiveBattlePass.Post(level); },
                      .OfferPanel = offerPanel,
                      .ShadesTitles = true};
    return {event, pass, EventTimeWindow::Create(event), track, offer.Reward, offer.XValue};
}
}  // namespace

KillPassSpec KillPassSpec::Create(GameEvent pass) {
    if (pass == GameEvent::BattlePass)
        return Describe(GameEvent::BattlePass, Save::BattlePassVaruziv, Base::BattlePass,
                        Base::Offer[OfferType::BattlePass], UISceneLoader::OfferBattlePass, "Battle Pass");
    auto& passes = Save::BattlePassCharacterCollectionSave;
    return Describe(GameEvent::HeroPass, passes.Open(HeroType::Gojo), Base::BattlePassRovaza,
                    Base::OfferBattlePassCharacterTable[HeroType::Gojo], ViewConfig::OfferBatllePassRovaza,
                    "Battle Pass Character");
}
