#include "modes/tournament/lists/UITournament_LeaderboardView.h"

#include "framework/Events.h"
#include "services/account/Account.h"

COMPONENT(UITournament_LeaderboardView, UIBackableView)

void UITournament_LeaderboardView::OnWake() {
    Listen(On::UITournamentUpdateRankItem, &UITournament_LeaderboardView::OnUpdateRankItem);
}

void UITournament_LeaderboardView::SetView(std::optional<std::vector<ArenaRankModel>> tops) {
    constexpr int lastListed = 100;
    mTopModels = tops.value_or(std::vector<ArenaRankModel>());
    std::ranges::stable_sort(mTopModels, {}, &ArenaRankModel::Rank);
    Show();

    auto own = std::ranges::find(mTopModels, Account::Id(), &ArenaRankModel::Id);
    if (own != mTopModels.end()) {
        selfRankItem->Owner().SetActive(true);
        selfRankItem->UpdateView(*own, true);
        if (own->Rank > lastListed) mTopModels.erase(own);
    }
    txtEmpty->Owner().SetActive(mTopModels.size() < 2);
    if (!tops) txtEmpty->SetTerm("Tournament/NoLeaderboard");
    else txtEmpty->SetTerm(mTopModels.empty() ? "Tournament/NoScores" : "Tournament/OneScore");
    scrollView->SetCount(int(mTopModels.size()));
    if (!mTopModels.empty()) scrollView->ScrollTo(0);
}

void UITournament_LeaderboardView::OnUpdateRankItem(Object* row) {
    auto* item = row->Get<UITournament_RankItem>();
    if (item && item->getIndex() < int(mTopModels.size())) item->UpdateView(mTopModels[item->getIndex()], false);
}
