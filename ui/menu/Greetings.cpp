// All that opens by itself in the menu.
#include "engine/base/Time.h"
#include "engine/device/Language.h"
#include "engine/device/Preferences.h"
#include "engine/screen/Reaction.h"
#include "framework/GameManager.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/Rewards.h"
#include "save/Search.h"
#include "save/events/Tournament.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "save/quests/Daily.h"
#include "save/run/Zone.h"
#include "save/store/Sale.h"
#include "services/account/Account.h"
#include "services/account/CloudSave.h"
#include "services/account/RankedSeason.h"
#include "services/device/RateManager.h"
#include "services/web/ServerAddress.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/menu/UIMainMenu.h"
#include "ui/menu/UIUnlock.h"
#include "ui/settings/CloudSaveOffer.h"
#include "ui/shop/Checkout.h"
#include "ui/tutorial/TutorialManager.h"

namespace {
enum class Comes {
    OnArrival,  // once, when he comes to the menu
    Anytime     // also while he is there
};

struct Greeting {
    Comes When;
    const char* Panel;
    bool (*IsDue)();
    void (*Then)() = [] {};  // what else happens; without a panel, all
};

constexpr const char* NoPanel = nullptr;

// An offer is suggested once: while the second zone is the last one that was won.
template <OfferType type>
bool IsToSuggest() {
    return IsOnSale(type) && Save::User.LastComplete() == 1 && !Contains(Save::General.SuggestPack, type);
}
template <OfferType type>
void NoteSuggested() {
    Save::General.SuggestPack.push_back(type);
    Save::MarkChanged();
}

// What he has won is told once.
void ForgetBattle() {
    GameManager::JustWonZone.reset();
    GameManager::EndedWell = false;
}

// Whether its prompt is shown, the store decides.
Task<> AskForReview() {
    ForgetBattle();
    if (!co_await RateManager::OpenPromptReview()) co_return;
    Save::General.Rate = true;
    Save::MarkChanged();
}

void NoteNewHero() {
    Save::User.IsShowNewHeroUI = true;
    Save::MarkChanged();
}

// What he had earned and not taken before its day or its week was over.
void ShowLeft() {
    Rewards::Show(std::exchange(Save::General.Unseen, {}), "Left_Unclaimed");
    Save::MarkChanged();
}

void TellOfSize() {
    CloudSave::TakeSizeWarning();
    ShowToast("Too_Much_Gear");
}

// What a guest has paid for is gone with his device. He hears of it once, beside the button "Settings", and not in the
// place of other news.
const std::string ToldToLinkKey = "Greetings/ToldToLink";
bool IsOnBattleTab() { return GetPanel<UIMainMenu>().IsActive() && MenuGameScene::S()->IsUnobstructed(); }
bool IsToLink() {
    bool isAtRisk = UsesRemoteServer() && Account::GetLinkedId().empty() && !Save::General.Paid.empty();
    bool hearsOthers = GetPanel<UIToast>().m_ObjContent->IsActive();
    return isAtRisk && IsOnBattleTab() && !hearsOthers && !Preferences::HasKey(ToldToLinkKey);
}
// It is in nobody's way: as he goes on it is gone, and if he could not read it yet, he hears it again when he is back.
Routine TellToLink(MenuGameScene&) {
    constexpr float secondsShown = 4, secondsToRead = 3;
    const std::string hint = Tr("Cloud/KeepBought");
    GetPanel<UIToast>().Show(hint, secondsShown);
    const double read = Time::Now() + secondsToRead;
    co_await Until([read] { return Time::Now() >= read || !IsOnBattleTab(); });
    if (IsOnBattleTab()) Preferences::Set(ToldToLinkKey, 1);
    else GetPanel<UIToast>().Hide(hint);
}

// The first that is due opens, as soon as nothing else is open. What the next battle could change comes first.
const Greeting greetings[] = {
    {Comes::Anytime, "UITournament_NewRank", [] { return Save::Tournament.HasUnseenPromotion(); }},
    {Comes::Anytime, "UITournamentEndSeason", RankedSeason::HasSeasonChanged},
    {Comes::Anytime, NoPanel, CloudSaveOffer::IsDue, [] { CloudSaveOffer::ShowOffer(); }},
    {Comes::OnArrival, NoPanel, [] { return Save::Zone.IsUnfinished(); },
     [] { MenuGameScene::S()->OfferToContinueRun(); }},
    {Comes::Anytime, NoPanel, Checkout::HasUnseenPurchases, Checkout::ShowUnseenPurchases},
    {Comes::OnArrival, "UIUnlock", UIUnlock::HasUnseenZone},
    {Comes::OnArrival, "UIStarter", [] { return GameManager::EndedWell && IsToSuggest<OfferType::Starter>(); },
     NoteSuggested<OfferType::Starter>},
    {Comes::OnArrival, "UIOffer/RedDragon", IsToSuggest<OfferType::RedDragon>, NoteSuggested<OfferType::RedDragon>},
    {Comes::OnArrival, NoPanel, [] { return GameManager::EndedWell; }, [] { AskForReview(); }},
    {Comes::Anytime, "UIDaily", [] { return Save::Daily.CanReward(); }},
    {Comes::Anytime, "UIVipMemberReward", [] { return Save::VipMember.HasReward(); }},
    {Comes::Anytime, NoPanel, [] { return !Save::General.Unseen.empty(); }, ShowLeft},
    {Comes::OnArrival, "UINewHeroGacha", [] { return !Save::User.IsShowNewHeroUI && !TutorialManager::HasTutorial(); },
     NoteNewHero},
    {Comes::OnArrival, NoPanel, TutorialManager::HasTutorial, [] { GetPanel<TutorialManager>().CheckTutorial(); }},
    {Comes::Anytime, "UISetting", Account::IsAccountLost},  // which say so, beside the button that links it again
    {Comes::Anytime, NoPanel, CloudSave::HasSizeWarning, TellOfSize},
    {Comes::Anytime, NoPanel, IsToLink, [] { MenuGameScene::S()->Run(TellToLink(*MenuGameScene::S())); }},
};

class Greetings : public Component {
    void OnStart() override { Run(Greet()); }
    // Whoever plays on before he was told everything has won nothing new when he comes back.
    void OnDestroy() override { ForgetBattle(); }

    Routine Greet() {
        constexpr double secondsToArrive = .3;
        static_assert(secondsToArrive < Reaction::GlanceTime, "or a finger begins a battle before he is asked");
        co_await Seconds(secondsToArrive);
        for (;; co_await NextStep())
            if (MenuGameScene::S()->IsUnobstructed()) OpenNext();
    }

    void OpenNext() {
        for (const Greeting& greeting : greetings) {
            if (greeting.When == Comes::OnArrival && !greeted.insert(&greeting).second) continue;
            if (!greeting.IsDue()) continue;
            if (greeting.Panel != NoPanel) UISceneLoader::S().Find(greeting.Panel)->Show();
            return greeting.Then();
        }
    }

    std::set<const Greeting*> greeted;  // those for his arrival whose turn has been
};
COMPONENT(Greetings)
}  // namespace
