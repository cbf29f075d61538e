// The arena screen with the leaderboard and a button to start a match. The leaderboard needs an account, and a match
// only needs a connection.
#include "modes/arena/season/UIArena.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "framework/Constant.h"
#include "modes/tournament/screens/UITournament_FindOpponent.h"
#include "panels/SceneRoot.h"
#include "save/events/EventPeriods.h"
#include "save/player/User.h"
#include "services/account/Account.h"
#include "services/account/RankedSeason.h"

COMPONENT(UIArena, UIBackableView);

namespace {
std::vector<ArenaRankModel> SortByRank(std::vector<ArenaRankModel> entries) {
    std::ranges::stable_sort(entries, {}, &ArenaRankModel::Rank);
    return entries;
}
}  // namespace

void UIArena::Show() {
    if (!IsActive()) UIBackableView::Show();
    UpdateScreen();
}

void UIArena::Hide() {
    followingSeason.Kill();
    UIBackableView::Hide();
}

void UIArena::Play() {
    GetPanel<UITournament_FindOpponent>().Show();
    // The match itself counts for all events when it starts. For Halloween, the search for an opponent also counts.
    EventPeriods::RecordPlayerActionForEvent(GameEvent::Halloween, PlayerAction::PlayPvp);
}

void UIArena::UpdateScreen() {
    const State state = GetState();
    ShowState(state);
    objRank->SetActive(false);  // until the server has responded
    followingSeason.Kill();
    if (state == State::SignedIn) Run(followingSeason, FollowSeason(), Segment::Real);
}

UIArena::State UIArena::GetState() {
    if (!Save::User.HasCompletedZone(Constant::UnlockArena)) return State::Locked;
    if (!RankedSeason::HasServerConnection()) return State::Offline;
    return Account::IsSignedIn() ? State::SignedIn : State::SignedOut;
}

void UIArena::ShowState(State state) {
    const int requiredZoneNumber = Constant::UnlockArena + 1;
    txtLock->SetText(Format("{0} {1}", Tr("Complete Zone To Unlock"), requiredZoneNumber));
    objLock->SetActive(state == State::Locked);
    objNetwork->SetActive(state == State::Offline);
    objLogin->SetActive(state == State::SignedOut);

    const bool canStartMatch = state == State::SignedOut || state == State::SignedIn;
    objBottom->SetActive(state != State::Locked);
    btnStart->SetActive(canStartMatch);
    btnStartError->SetActive(!canStartMatch);
}

// Shows the leaderboard, and updates it when a new season starts. If the server does not respond, the next opening of
// the screen tries again.
Routine UIArena::FollowSeason() {
    while (true) {
        co_await LoadLeaderboard();
        const bool hasFoundSeason = RankedSeason::IsRunning();
        if (!hasFoundSeason) co_return;
        const auto hasSeasonEnded = [] { return !RankedSeason::IsRunning(); };
        co_await Until(hasSeasonEnded);
    }
}

Routine UIArena::LoadLeaderboard() {
    if (!RankedSeason::IsRunning()) co_await RankedSeason::FetchSeasonTimes();
    auto fetchingEntries = RankedSeason::FetchLeaderboard();
    co_await fetchingEntries;
    if (!fetchingEntries.Get()) co_return;
    Data = SortByRank(*fetchingEntries.Get());
    ShowLeaderboard();
    RememberPlayerRank();
}

// The rank determines the rewards at the end of the season.
void UIArena::RememberPlayerRank() {
    if (const ArenaRankModel* playerEntry = FindPlayerEntry()) Save::User.rank = playerEntry->Rank;
}

void UIArena::ShowLeaderboard() {
    objRank->SetActive(true);
    LeaderboardRows().SetCount(int(GetEntries().size()));
    const ArenaRankModel* playerEntry = FindPlayerEntry();
    selfItem->Owner().SetActive(playerEntry != nullptr);
    if (playerEntry) selfItem->ShowPinnedEntry(*playerEntry);
}

const ArenaRankModel* UIArena::FindPlayerEntry() const {
    const auto entry = std::ranges::find(GetEntries(), Account::GetId(), &ArenaRankModel::Id);
    return entry == GetEntries().end() ? nullptr : &*entry;
}

namespace {
// A row of the leaderboard. The player's row is highlighted.
class UIRankItem : public UITournament_RankItem {
    void onUpdateItem(int entryIndex) override {
        const ArenaRankModel& entry = Owner().FindComponentInParents<UIArena>()->GetEntries().at(size_t(entryIndex));
        const bool isPlayer = entry.Id == Account::GetId();
        UpdateView(entry, isPlayer);
    }
};
COMPONENT(UIRankItem, UITournament_RankItem);
}  // namespace
