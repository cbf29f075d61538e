// Panels and hints that open automatically in the menu.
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
#include "ui/menu/Destination.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/menu/UIMainMenu.h"
#include "ui/menu/UIUnlock.h"
#include "ui/settings/CloudSaveOffer.h"
#include "ui/shop/Checkout.h"
#include "ui/tutorial/TutorialManager.h"

namespace {
enum class Timing {
    WhenMenuOpens,  // checked once, when the menu opens
    Anytime         // checked repeatedly while the menu is open
};

// A panel or hint that opens automatically in the menu.
struct Greeting {
    Timing When;
    const char* Panel;
    bool (*IsDue)();
    void (*Then)() = [] {};  // called after the panel has opened, or alone if there is no panel
};

constexpr const char* NoPanel = nullptr;

// Whether to suggest an offer. This happens once, while the second zone is the last completed zone.
template <OfferType type>
bool ShouldSuggest() {
    return IsOfferAvailable(type) && Save::User.LastComplete() == 1 && !Contains(Save::General.SuggestPack, type);
}
template <OfferType type>
void MarkAsSuggested() {
    Save::General.SuggestPack.push_back(type);
    Save::MarkRecordsChanged();
}

// Clears the result of the last battle, so that the menu reacts to it only once.
void ClearBattleResult() {
    GameManager::JustWonZone.reset();
    GameManager::WasLastBattleSuccessful = false;
}

// Asks the store to show a review prompt. The store may decide not to show it.
Task<> AskForReview() {
    ClearBattleResult();
    if (!co_await RateManager::OpenPromptReview()) co_return;
    Save::General.Rate = true;
    Save::MarkRecordsChanged();
}

void MarkNewHeroAsShown() {
    Save::User.IsShowNewHeroUI = true;
    Save::MarkRecordsChanged();
}

// Shows earned rewards that the player had not claimed when their day or week ended.
void ShowUnclaimedRewards() {
    const std::vector<LootData> unclaimedRewards = std::exchange(Save::General.UnseenRewards, {});
    Rewards::Show(unclaimedRewards, "Left_Unclaimed");
    Save::MarkRecordsChanged();
}

void ShowSizeWarning() {
    CloudSave::MarkSaveSizeWarningAsShown();
    ShowNotice("Too_Much_Gear");
}

// Preference key that is set after the player has read the hint to link an account.
const std::string LinkHintShownKey = "Greetings/ToldToLink";
bool IsOnBattleTab() { return GetPanel<UIMainMenu>().IsActive() && GetMenuScene()->IsTopmostScreen(); }
bool ShouldShowLinkHint() {
    bool isAtRisk = UsesRemoteServer() && Account::GetLinkedAccountId().empty() && !Save::General.PaymentHashes.empty();
    bool isToastVisible = GetPanel<UIToast>().m_ObjContent->IsActive();
    return isAtRisk && IsOnBattleTab() && !isToastVisible && !Preferences::HasKey(LinkHintShownKey);
}
// Shows a hint to link the account. If the player leaves the Battle tab before there was time to read it, hides the
// hint and shows it again later.
Routine ShowLinkHint(MenuGameScene&) {
    constexpr float displayDuration = 4, readingTime = 3;
    const std::string hint = Tr("Cloud/KeepBought");
    GetPanel<UIToast>().Show(hint, displayDuration);
    const double readAt = Time::Now() + readingTime;
    co_await Until([readAt] { return Time::Now() >= readAt || !IsOnBattleTab(); });
    if (IsOnBattleTab()) Preferences::Set(LinkHintShownKey, 1);
    else GetPanel<UIToast>().HideIfShowing(hint);
}

// The panels and hints that open automatically in the menu, in order of priority. Each of them waits until no other
// panel is open.
const Greeting greetings[] = {
    {Timing::Anytime, "UITournament_NewRank", [] { return Save::Tournament.HasUnseenRankUp(); }},
    {Timing::Anytime, "UITournamentEndSeason", RankedSeason::HasSeasonChanged},
    {Timing::Anytime, NoPanel, CloudSaveOffer::HasDownloadedSave, [] { CloudSaveOffer::OpenConflictDialog(); }},
    {Timing::WhenMenuOpens, NoPanel, [] { return Save::Zone.HasCompletedAnyLevel(); },
     [] { GetMenuScene()->OfferToContinueRun(); }},
    {Timing::Anytime, NoPanel, Checkout::HasUnseenPurchases, Checkout::ShowUnseenPurchases},
    {Timing::WhenMenuOpens, "UIUnlock", UIUnlock::HasNewZoneToAnnounce},
    {Timing::WhenMenuOpens, "UIStarter",
     [] { return GameManager::WasLastBattleSuccessful && ShouldSuggest<OfferType::Starter>(); },
     MarkAsSuggested<OfferType::Starter>},
    {Timing::WhenMenuOpens, "UIOffer/RedDragon", ShouldSuggest<OfferType::RedDragon>,
     MarkAsSuggested<OfferType::RedDragon>},
    {Timing::WhenMenuOpens, NoPanel, [] { return GameManager::WasLastBattleSuccessful; }, [] { AskForReview(); }},
    {Timing::Anytime, "UIDaily", [] { return Save::Daily.CanReward(); }},
    {Timing::Anytime, "UIVipMemberReward", [] { return Save::VipMember.HasReward(); }},
    {Timing::Anytime, NoPanel, [] { return !Save::General.UnseenRewards.empty(); }, ShowUnclaimedRewards},
    {Timing::WhenMenuOpens, "UINewHeroGacha",
     [] { return !Save::User.IsShowNewHeroUI && !TutorialManager::HasTutorial(); }, MarkNewHeroAsShown},
    {Timing::WhenMenuOpens, NoPanel, TutorialManager::HasTutorial, [] { GetPanel<TutorialManager>().CheckTutorial(); }},
    {Timing::WhenMenuOpens, NoPanel, HasScreenAfterBattle, OpenScreenAfterBattle},
    // The settings explain that the account was lost, and contain the button to link it again.
    {Timing::Anytime, "UISetting", Account::IsLostAccountMessagePending},
    {Timing::Anytime, NoPanel, CloudSave::HasPendingSaveSizeWarning, ShowSizeWarning},
    {Timing::Anytime, NoPanel, ShouldShowLinkHint, [] { GetMenuScene()->Run(ShowLinkHint(*GetMenuScene())); }},
};

// Seconds until the first panel opens. The menu's buttons accept taps only later, so that the player cannot start a
// battle before the panel opens.
constexpr double FirstPanelDelay = .3;
static_assert(FirstPanelDelay < Reaction::GlanceTime);

class Greetings : public Component {
    void OnStart() override { Run(OpenDuePanels()); }
    // Some panels open automatically after a victory. If the player leaves the menu before they have opened, they must
    // not open the next time.
    void OnDestroy() override { ClearBattleResult(); }

    // Opens the panels and hints one after the other while the menu is open.
    Routine OpenDuePanels() {
        const MenuGameScene& menu = *GetMenuScene();
        co_await Seconds(FirstPanelDelay);
        while (true) {
            if (menu.IsTopmostScreen()) OpenNextPanelIfDue();
            co_await NextStep();
        }
    }

    void OpenNextPanelIfDue() {
        auto greeting = std::ranges::find_if(greetings, [this](const Greeting& next) { return CheckIfDue(next); });
        if (greeting == std::end(greetings)) return;
        if (greeting->Panel != NoPanel) UISceneLoader::S().FindOrCreatePanel(greeting->Panel)->Show();
        greeting->Then();
    }

    // Whether the panel or hint should open now. Entries with Timing::WhenMenuOpens are checked only once.
    bool CheckIfDue(const Greeting& greeting) {
        if (greeting.When == Timing::WhenMenuOpens) {
            const bool isFirstCheck = checkedAtOpening.insert(&greeting).second;
            if (!isFirstCheck) return false;
        }
        return greeting.IsDue();
    }

    std::set<const Greeting*> checkedAtOpening;  // entries with Timing::WhenMenuOpens that were already checked
};
COMPONENT(Greetings);
}  // namespace
