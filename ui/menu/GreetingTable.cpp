// The panels and hints that open automatically in the menu. Greetings.cpp opens them one after the other, and starts
// with the first one in this table that is due. Results and decisions about the saved game come first, followed by
// offers and rewards, tutorials, the screens that follow a battle, and hints about the account. Greetings marked
// `AtOpening` open only when the menu opens, and all others as soon as they are due.
#include "ui/menu/GreetingTable.h"

#include "framework/GameManager.h"
#include "panels/dialogs/ShowToast.h"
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
#include "ui/menu/Destination.h"
#include "ui/menu/LinkHint.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/menu/UIUnlock.h"
#include "ui/settings/CloudSaveOffer.h"
#include "ui/shop/UnseenPurchases.h"
#include "ui/tutorial/TutorialManager.h"

namespace {
bool WasLastBattleSuccessful() { return GameManager::WasLastBattleSuccessful; }

// Whether to suggest an offer. This happens once, while the second zone is the last completed zone.
template <OfferType type>
bool ShouldSuggest() {
    constexpr int secondZone = 1;
    return IsOfferAvailable(type) && Save::User.LastComplete() == secondZone &&
           !Contains(Save::General.SuggestPack, type);
}
template <OfferType type>
void MarkAsSuggested() {
    Save::General.SuggestPack.push_back(type);
    Save::MarkRecordsChanged();
}

// Asks the store to show a review prompt. The store may decide not to show it.
Task<> AskForReview() {
    GameManager::ClearBattleResult();  // so that the game asks only once after a victory
    if (!co_await RateManager::OpenPromptReview()) co_return;
    Save::General.Rate = true;
    Save::MarkRecordsChanged();
}

bool ShouldShowNewHero() { return !Save::User.IsShowNewHeroUI && !TutorialManager::HasTutorial(); }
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

// Also forgets the screen to which the advice after a defeat leads, because it would interrupt the tutorial.
void StartTutorial() {
    SetScreenAfterBattle(MenuScreen::None);
    GetPanel<TutorialManager>().CheckTutorial();
}

void ShowSizeWarning() {
    CloudSave::MarkSaveSizeWarningAsShown();
    ShowNotice("Too_Much_Gear");
}

constexpr Greeting::Timing AtOpening = Greeting::AtOpening;

const Greeting greetings[] = {
    {.Panel = "UITournament_NewRank", .IsDue = [] { return Save::Tournament.HasUnseenRankUp(); }},
    {.Panel = "UITournamentEndSeason", .IsDue = RankedSeason::HasSeasonChanged},
    {.IsDue = CloudSaveOffer::HasDownloadedSave, .Then = [] { CloudSaveOffer::OpenConflictDialog(); }},
    {.When = AtOpening,
     .IsDue = [] { return Save::Zone.HasCompletedAnyLevel(); },
     .Then = [] { GetMenuScene()->OfferToContinueRun(); }},
    {.IsDue = UnseenPurchases::CanShow, .Then = UnseenPurchases::Show},
    {.When = AtOpening, .Panel = "UIUnlock", .IsDue = UIUnlock::HasNewZoneToAnnounce},
    {.When = AtOpening,
     .Panel = "UIStarter",
     .IsDue = [] { return WasLastBattleSuccessful() && ShouldSuggest<OfferType::Starter>(); },
     .Then = MarkAsSuggested<OfferType::Starter>},
    {.When = AtOpening,
     .Panel = "UIOffer/RedDragon",
     .IsDue = ShouldSuggest<OfferType::RedDragon>,
     .Then = MarkAsSuggested<OfferType::RedDragon>},
    {.When = AtOpening, .IsDue = WasLastBattleSuccessful, .Then = [] { AskForReview(); }},
    {.Panel = "UIDaily", .IsDue = [] { return Save::Daily.CanReward(); }},
    {.Panel = "UIVipMemberReward", .IsDue = [] { return Save::VipMember.HasReward(); }},
    {.IsDue = [] { return !Save::General.UnseenRewards.empty(); }, .Then = ShowUnclaimedRewards},
    {.When = AtOpening, .Panel = "UINewHeroGacha", .IsDue = ShouldShowNewHero, .Then = MarkNewHeroAsShown},
    {.When = AtOpening, .IsDue = TutorialManager::HasTutorial, .Then = StartTutorial},
    {.When = AtOpening, .IsDue = HasScreenAfterBattle, .Then = OpenScreenAfterBattle},
    // The settings explain that the account was lost, and contain the button to link it again.
    {.Panel = "UISetting", .IsDue = Account::IsLostAccountMessagePending},
    {.IsDue = CloudSave::HasPendingSaveSizeWarning, .Then = ShowSizeWarning},
    {.IsDue = LinkHint::IsDue, .Then = LinkHint::Show},
};
}  // namespace

std::span<const Greeting> GetGreetings() { return greetings; }
