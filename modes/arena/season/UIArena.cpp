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
    Object *lockedMessage = nullptr, *offlineMessage = nullptr, *signInMessage = nullptr;
    Text* lockedText = nullptr;
    Object* leaderboard = nullptr;
    RowList* rows = nullptr;
    UITournament_RankItem* playerRow = nullptr;  // stays visible while the list scrolls
    Object* startBar = nullptr;
    Object *startButton = nullptr, *disabledStartButton = nullptr;
    FIELDS_AFTER(UIBackableView, StoredAs("objLock") = lockedMessage, StoredAs("objNetwork") = offlineMessage,
                 StoredAs("objLogin") = signInMessage, StoredAs("objBottom") = startBar,
                 StoredAs("objRank") = leaderboard, StoredAs("txtLock") = lockedText, StoredAs("selfItem") = playerRow,
                 StoredAs("sv") = rows, StoredAs("btnStart") = startButton,
                 StoredAs("btnStartError") = disabledStartButton)
    ACTIONS(Play)

    std::vector<ArenaRankModel> Entries;  // of the leaderboard, sorted by rank; UIRankItem reads them

    void Show() override {
        if (!IsActive()) UIBackableView::Show();
        const State state = GetState();
        ShowMessage(state);
        ShowStartButton(state);
        leaderboard->SetActive(false);  // until the server has responded
        followingSeason.Kill();
        if (state == State::SignedIn) Run(followingSeason, FollowSeason(), Segment::Real);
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

    // Shows why there is no leaderboard, if the state is not SignedIn.
    void ShowMessage(State state) {
        const int requiredZoneNumber = Constant::UnlockArena + 1;
        lockedText->SetText(Format("{0} {1}", Tr("Complete Zone To Unlock"), requiredZoneNumber));
        lockedMessage->SetActive(state == State::Locked);
        offlineMessage->SetActive(state == State::Offline);
        signInMessage->SetActive(state == State::SignedOut);
    }

    // Players can start a match without signing in. Only the leaderboard needs an account.
    void ShowStartButton(State state) {
        const bool canStartMatch = state == State::SignedOut || state == State::SignedIn;
        startBar->SetActive(state != State::Locked);
        startButton->SetActive(canStartMatch);
        disabledStartButton->SetActive(!canStartMatch);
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
        Entries = std::move(entries);
        std::ranges::stable_sort(Entries, {}, &ArenaRankModel::Rank);
        leaderboard->SetActive(true);
        rows->SetCount(int(Entries.size()));
        const ArenaRankModel* playerEntry = FindPlayerEntry();
        playerRow->Owner().SetActive(playerEntry != nullptr);
        if (playerEntry) playerRow->ShowPinnedEntry(*playerEntry);
    }

    void SavePlayerRank() {
        if (const ArenaRankModel* playerEntry = FindPlayerEntry()) Save::User.rank = playerEntry->Rank;
    }

    // Returns nullptr if the player is not on the leaderboard.
    const ArenaRankModel* FindPlayerEntry() const {
        const auto entry = std::ranges::find(Entries, Account::GetId(), &ArenaRankModel::Id);
        return entry == Entries.end() ? nullptr : &*entry;
    }

    RoutineHandle followingSeason;
};
COMPONENT(UIArena, UIBackableView);

// A row of the leaderboard in UIArena. The player's row is highlighted.
class UIRankItem : public UITournament_RankItem {
public:
    void onUpdateItem(int entryIndex) override {
        const ArenaRankModel& entry = Owner().FindComponentInParents<UIArena>()->Entries.at(size_t(entryIndex));
        const bool isPlayer = entry.Id == Account::GetId();
        UpdateView(entry, isPlayer);
    }
};
COMPONENT(UIRankItem, UITournament_RankItem);
}  // namespace
