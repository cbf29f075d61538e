#include "modes/tournament/lists/UITournament_LeaderboardView.h"

#include "framework/Events.h"
#include "services/account/Account.h"
#include "services/account/Messages.h"

COMPONENT(UITournament_LeaderboardView, UIBackableView)

void UITournament_LeaderboardView::OnWake() {
    Listen(On::UITournamentUpdateRankItem, &UITournament_LeaderboardView::OnUpdateRankItem);
    SubscribeToMessages<SignedInMessage>(Owner(), [this] { UpdateRows(); });
}

void UITournament_LeaderboardView::SetView(std::optional<std::vector<ArenaRankModel>> entries) {
    mTopModels = entries.value_or(std::vector<ArenaRankModel>());
    std::ranges::stable_sort(mTopModels, {}, &ArenaRankModel::Rank);
    Show();
    txtEmpty->Owner().SetActive(mTopModels.size() < 2);
    if (!entries) txtEmpty->SetTerm("Tournament/NoLeaderboard");
    else txtEmpty->SetTerm(mTopModels.empty() ? "Tournament/NoScores" : "Tournament/OneScore");
    UpdateRows();
}

void UITournament_LeaderboardView::UpdateRows() {
    constexpr int lastListed = 100;
    auto own = std::ranges::find(mTopModels, Account::GetId(), &ArenaRankModel::Id);
    selfRankItem->Owner().SetActive(own != mTopModels.end());
    if (own != mTopModels.end()) selfRankItem->UpdateView(*own, true);
    scrollView->SetCount(
        int(std::ranges::upper_bound(mTopModels, lastListed, {}, &ArenaRankModel::Rank) - mTopModels.begin()));
}

void UITournament_LeaderboardView::OnUpdateRankItem(Object* row) {
    auto* item = row->GetComponent<UITournament_RankItem>();
    if (item && item->getIndex() < int(mTopModels.size())) item->UpdateView(mTopModels[item->getIndex()], false);
}
