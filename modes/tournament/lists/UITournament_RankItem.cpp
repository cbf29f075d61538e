#include "modes/tournament/lists/UITournament_RankItem.h"

#include "engine/base/Utf8.h"
#include "engine/device/Language.h"
#include "framework/Events.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "services/account/Account.h"

COMPONENT(UITournament_RankItem);

namespace {
std::string GetDisplayName(const ArenaRankModel& entry) {
    constexpr size_t maxLength = 32;
    const std::string name = SanitizeUserText(entry.Name, maxLength);
    if (!name.empty()) return name;
    const bool isPlayer = entry.Id == Account::GetId();
    return Tr(isPlayer ? "You" : "Tournament/Nameless");
}
}  // namespace

void UITournament_RankItem::onUpdateItem(int entryIndex) {
    index = entryIndex;
    On::UITournamentUpdateRankItem.Post(&Owner());
}

void UITournament_RankItem::UpdateView(const ArenaRankModel& entry, bool isPinned) {
    ShowRank(entry.Rank);
    txtName->SetText(GetDisplayName(entry));
    txtMedal->SetText(std::to_string(entry.Score));
    frameSelf->SetActive(isPinned);
    imgAvatar->Load(entry.Avatar);
}

void UITournament_RankItem::ShowRank(int rank) {
    const bool hasMedal = rank <= PlaceMedal::MedalCount;
    if (hasMedal) iconRank->SetPicture(Format("IconRank/{0}", rank));
    iconRank->Owner().SetActive(hasMedal);
    txtRank->Owner().SetActive(!hasMedal);
    txtRank->SetText(std::to_string(rank));
}
