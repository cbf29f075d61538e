#include "modes/tournament/lists/UITournament_LeaderboardView.h"

#include "framework/Events.h"
#include "services/account/Account.h"
#include "services/account/Messages.h"

COMPONENT(UITournament_LeaderboardView, UIBackableView);

void UITournament_LeaderboardView::OnWake() {
    Listen(On::UITournamentUpdateRankItem, &UITournament_LeaderboardView::OnUpdateRankItem);
    SubscribeToAccountMessages<SignedInMessage>(Owner(), [this] { UpdateRows(); });
}

void UITournament_LeaderboardView::SetView(std::optional<std::vector<ArenaRankModel>> entriesFromServer) {
    mTopModels = entriesFromServer.value_or(std::vector<ArenaRankModel>());
    std::ranges::stable_sort(mTopModels, {}, &ArenaRankModel::Rank);
    Show();
    const bool hasServerResponded = entriesFromServer.has_value();
    UpdateEmptyListMessage(hasServerResponded);
    UpdateRows();
}

void UITournament_LeaderboardView::UpdateEmptyListMessage(bool hasServerResponded) {
    const size_t entryCount = mTopModels.size();
    txtEmpty->Owner().SetActive(entryCount < 2);
    if (!hasServerResponded) txtEmpty->SetTerm("Tournament/NoLeaderboard");
    else if (entryCount == 0) txtEmpty->SetTerm("Tournament/NoScores");
    else if (entryCount == 1) txtEmpty->SetTerm("Tournament/OneScore");
}

void UITournament_LeaderboardView::UpdateRows() {
    const auto playerEntry = std::ranges::find(mTopModels, Account::GetId(), &ArenaRankModel::Id);
    const bool hasPlayerEntry = playerEntry != mTopModels.end();
    selfRankItem->Owner().SetActive(hasPlayerEntry);
    if (hasPlayerEntry) selfRankItem->ShowPinnedEntry(*playerEntry);

    constexpr int lastListedRank = 100;
    auto isListed = [](const ArenaRankModel& entry) { return entry.Rank <= lastListedRank; };
    scrollView->SetCount(int(std::ranges::count_if(mTopModels, isListed)));
}

void UITournament_LeaderboardView::OnUpdateRankItem(Object* row) {
    auto* rankItem = row->GetComponent<UITournament_RankItem>();
    const bool hasEntry = rankItem && rankItem->getIndex() < int(mTopModels.size());
    if (hasEntry) rankItem->UpdateView(mTopModels[rankItem->getIndex()]);
}
