// What greets the player when he comes to the menu: one panel after the other, each once the one before is closed.
#include "framework/GameManager.h"
#include "panels/UISceneLoader.h"
#include "save/Search.h"
#include "save/events/Tournament.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/quests/Daily.h"
#include "save/store/Offers.h"
#include "save/store/Vip.h"
#include "services/device/RateManager.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/shop/Till.h"
#include "ui/tutorial/TutorialManager.h"

namespace {
struct Greeting {
    const char* Panel;
    bool (*IsDue)();
    void (*Note)() = [] {};  // that the player has seen it
};

constexpr const char* NoPanel = nullptr;

// An offer is suggested once: while the second zone is the last one that was won.
template <OfferType type>
bool IsToSuggest() {
    return Save::Offer.IsOnSale(type) && Save::User.LastComplete() == 1 && !Holds(Save::General.SuggestPack, type);
}
template <OfferType type>
void NoteSuggested() {
    Save::General.SuggestPack.push_back(type);
    Save::General.Save();
}

// Whether its prompt is shown, the store decides.
Task<> AskForReview() {
    if (!co_await RateManager::OpenPromptReview()) co_return;
    Save::General.Rate = true;
    Save::General.Save();
}

const Greeting greetings[] = {
    {"UIStarter", [] { return GameManager::JustWonZone && IsToSuggest<OfferType::Starter>(); },
     NoteSuggested<OfferType::Starter>},
    {"UIOffer/RedDragon", IsToSuggest<OfferType::RedDragon>, NoteSuggested<OfferType::RedDragon>},
    {NoPanel, [] { return GameManager::JustWonZone.has_value(); }, [] { AskForReview(); }},
    {"UIDaily", [] { return Save::Daily.CanReward(); }},
    {"UIVipMemberReward", [] { return Save::VipMember.HasReward(); }},
    {"UINewHeroGacha", [] { return !Save::User.IsShowNewHeroUI && !TutorialManager::HasTutorial(); },
     [] {
         Save::User.IsShowNewHeroUI = true;
         Save::User.Save();
     }},
    {NoPanel, TutorialManager::HasTutorial, [] { Panel<TutorialManager>().CheckTutorial(); }},
};

class Greetings : public Component {
    void OnStart() override { Run(Greet()); }
    // Whoever plays on before he was told everything has won nothing new when he comes back.
    void OnDestroy() override { GameManager::JustWonZone.reset(); }

    // Nothing but a tab is open, whichever it is.
    static bool IsFree() { return MenuGameScene::S()->IsFree(); }

    Routine Greet() {
        co_await Seconds(.3);
        if (Save::Tournament.HasNews()) UISceneLoader::S().Find("UITournament_NewRank")->Show();
        co_await Until(IsFree);
        MenuGameScene::S()->AskToContinue();
        co_await Until(IsFree);
        Till::ShowLateGoods();
        for (auto& greeting : greetings) {
            co_await Until(IsFree);
            if (!greeting.IsDue()) continue;
            if (greeting.Panel != NoPanel) UISceneLoader::S().Find(greeting.Panel)->Show();
            greeting.Note();
        }
        GameManager::JustWonZone.reset();
    }
};
COMPONENT(Greetings)
}  // namespace
