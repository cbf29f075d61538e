// The arena screen and the rows of its leaderboard.
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "framework/Constant.h"
#include "modes/tournament/lists/UITournament_RankItem.h"
#include "modes/tournament/screens/UITournament_FindOpponent.h"
#include "panels/SceneRoot.h"
#include "save/events/EventPeriods.h"
#include "save/player/User.h"
#include "services/account/Account.h"
#include "services/account/RankedSeason.h"

namespace {
// The arena screen with the leaderboard and a button to start a match. Shows a message instead if the arena is locked,
// the game is offline, or the player is signed out.
class UIArena : public UIBackableView {
public:
    Object *objLock = nullptr, *objNetwork = nullptr, *objLogin = nullptr, *objBottom = nullptr, *objRank = nullptr;
    Text* txtLock = nullptr;
    UITournament_RankItem* selfItem = nullptr;  // stays visible while the list scrolls
    RowList* sv = nullptr;
    Object *btnStart = nullptr, *btnStartError = nullptr;
    FIELDS_AFTER(UIBackableView, objLock, objNetwork, objLogin, objBottom, objRank, txtLock, selfItem, sv, btnStart,
                 btnStartError)
    ACTIONS(Play)

    std::vector<ArenaRankModel> Data;  // entries of the leaderboard, sorted by rank; UIRankItem reads them

    void Show() override {
        if (!IsActive()) UIBackableView::Show();
        ReLoad();
    }

    void Hide() override {
        followingSeason.Kill();
        UIBackableView::Hide();
    }

    void Play() {
        GetPanel<UITournament_FindOpponent>().Show();
        // All events count the battle when it starts. Halloween also counts the search for an opponent.
        EventPeriods::RecordPlayerActionForEvent(GameEvent::Halloween, PlayerAction::PlayPvp);
    }

private:
    enum class State { Locked, Offline, SignedOut, SignedIn };

    static State GetState() {
        if (!Save::User.HasCompletedZone(Constant::UnlockArena)) return State::Locked;
        if (!RankedSeason::HasServerConnection()) return State::Offline;
        return Account::IsSignedIn() ? State::SignedIn : State::SignedOut;
    }

    void ReLoad() {
        const State state = GetState();
        ShowMessage(state);
        ShowStartButton(state);
        objRank->SetActive(false);  // until the server has responded
        followingSeason.Kill();
        if (state == State::SignedIn) Run(followingSeason, FollowSeason(), Segment::Real);
    }

    // Shows why there is no leaderboard, if the state is not SignedIn.
    void ShowMessage(State state) {
        const int requiredZoneNumber = Constant::UnlockArena + 1;
        txtLock->SetText(Format("{0} {1}", Tr("Complete Zone To Unlock"), requiredZoneNumber));
        objLock->SetActive(state == State::Locked);
        objNetwork->SetActive(state == State::Offline);
        objLogin->SetActive(state == State::SignedOut);
    }

    // Players can start a match without signing in. Only the leaderboard needs an account.
    void ShowStartButton(State state) {
        const bool canStartMatch = state == State::SignedOut || state == State::SignedIn;
        objBottom->SetActive(state != State::Locked);
        btnStart->SetActive(canStartMatch);
        btnStartError->SetActive(!canStartMatch);
    }

    // Shows the leaderboard, and updates it when a new season starts. Ends if the server does not respond. The next
    // opening of the screen tries again.
    Routine FollowSeason() {
        co_await UpdateLeaderboard();
        while (RankedSeason::IsRunning()) {
            co_await Until([] { return !RankedSeason::IsRunning(); });
            co_await UpdateLeaderboard();
        }
    }

    Routine UpdateLeaderboard() {
        if (!RankedSeason::IsRunning()) co_await RankedSeason::FetchSeasonTimes();
        auto fetchingEntries = RankedSeason::FetchLeaderboard();
        co_await fetchingEntries;
        if (!fetchingEntries.Get()) co_return;
        ShowLeaderboard(*fetchingEntries.Get());
        SavePlayerRank();
    }

    void ShowLeaderboard(std::vector<ArenaRankModel> entries) {
        Data = std::move(entries);
        std::ranges::stable_sort(Data, {}, &ArenaRankModel::Rank);
        objRank->SetActive(true);
        sv->SetCount(int(Data.size()));
        const ArenaRankModel* playerEntry = FindPlayerEntry();
        selfItem->Owner().SetActive(playerEntry != nullptr);
        if (playerEntry) selfItem->ShowPinnedEntry(*playerEntry);
    }

    void SavePlayerRank() {
        if (const ArenaRankModel* playerEntry = FindPlayerEntry()) Save::User.rank = playerEntry->Rank;
    }

    // Returns nullptr if the player is not on the leaderboard.
    const ArenaRankModel* FindPlayerEntry() const {
        const auto entry = std::ranges::find(Data, Account::GetId(), &ArenaRankModel::Id);
        return entry == Data.end() ? nullptr : &*entry;
    }

    RoutineHandle followingSeason;
};
COMPONENT(UIArena, UIBackableView);

// A row of the leaderboard in UIArena. The player's row is highlighted.
class UIRankItem : public UITournament_RankItem {
public:
    void onUpdateItem(int entryIndex) override {
        const ArenaRankModel& entry = Owner().FindComponentInParents<UIArena>()->Data.at(size_t(entryIndex));
        const bool isPlayer = entry.Id == Account::GetId();
        UpdateView(entry, isPlayer);
    }
};
COMPONENT(UIRankItem, UITournament_RankItem);
}  // namespace
