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
    UITournament_RankItem* selfItem = nullptr;
    RowList* sv = nullptr;
    Object *btnStart = nullptr, *btnStartError = nullptr;
    FIELDS_AFTER(UIBackableView, objLock, objNetwork, objLogin, objBottom, objRank, txtLock, selfItem, sv, btnStart,
                 btnStartError)
    ACTIONS(Play)

    std::vector<ArenaRankModel> Data;  // leaderboard entries, sorted by rank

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
        EventPeriods::RecordPlayerActionForEvent(GameEvent::Halloween, PlayerAction::PlayPvp);
    }

private:
    void ReLoad() {
        bool isOpen = Save::User.HasCompletedZone(Constant::UnlockArena);
        bool isOnline = isOpen && RankedSeason::HasServerConnection();
        txtLock->SetText(Format("{0} {1}", Tr("Complete Zone To Unlock"), Constant::UnlockArena + 1));
        objLock->SetActive(!isOpen);
        objBottom->SetActive(isOpen);
        objNetwork->SetActive(isOpen && !isOnline);
        btnStart->SetActive(isOnline);
        btnStartError->SetActive(!isOnline);
        objLogin->SetActive(isOnline && !Account::IsSignedIn());
        objRank->SetActive(false);
        followingSeason.Kill();
        if (isOnline && Account::IsSignedIn()) Run(followingSeason, FollowSeason(), Segment::Real);
    }

    Routine FollowSeason() {
        for (;;) {
            if (!RankedSeason::IsRunning()) co_await RankedSeason::FetchSeasonTimes();
            auto entries = RankedSeason::FetchLeaderboard();
            co_await entries;
            if (entries.Get()) ShowEntries(*entries.Get());
            if (!RankedSeason::IsRunning()) co_return;
            co_await Until([] { return !RankedSeason::IsRunning(); });
        }
    }

    void ShowEntries(std::vector<ArenaRankModel> entries) {
        Data = std::move(entries);
        std::ranges::stable_sort(Data, {}, &ArenaRankModel::Rank);
        objRank->SetActive(true);
        sv->SetCount(int(Data.size()));
        auto own = std::ranges::find(Data, Account::GetId(), &ArenaRankModel::Id);
        selfItem->Owner().SetActive(own != Data.end());
        if (own == Data.end()) return;
        selfItem->UpdateView(*own, true);
        Save::User.rank = own->Rank;
    }

    RoutineHandle followingSeason;
};
COMPONENT(UIArena, UIBackableView)

// A row of the leaderboard in UIArena. The player's row is highlighted.
class UIRankItem : public UITournament_RankItem {
public:
    void onUpdateItem(int entry) override {
        const ArenaRankModel& model = Owner().FindComponentInParents<UIArena>()->Data.at(size_t(entry));
        UpdateView(model, model.Id == Account::GetId());
    }
};
COMPONENT(UIRankItem, UITournament_RankItem)
}  // namespace
