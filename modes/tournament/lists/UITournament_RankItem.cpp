#include "modes/tournament/lists/UITournament_RankItem.h"

#include "engine/base/Utf8.h"
#include "engine/device/Language.h"
#include "framework/Events.h"
#include "services/account/Account.h"

COMPONENT(UITournament_RankItem)

namespace {
constexpr size_t LongestName = 32;

std::string GetDisplayName(const ArenaRankModel& model) {
    std::string name = SanitizeUserText(model.Name, LongestName);
    if (!name.empty()) return name;
    return Tr(model.Id == Account::GetId() ? "You" : "Tournament/Nameless");
}
}  // namespace

void UITournament_RankItem::onUpdateItem(int entry) {
    index = entry;
    On::UITournamentUpdateRankItem.Post(&Owner());
}

void UITournament_RankItem::UpdateView(const ArenaRankModel& entry, bool isPinned) {
    bool hasMedal = iconRank->SetPicture(Format("IconRank/{0}", entry.Rank));
    iconRank->Owner().SetActive(hasMedal);
    txtRank->Owner().SetActive(!hasMedal);
    txtRank->SetText(std::to_string(entry.Rank));
    txtName->SetText(GetDisplayName(entry));
    txtMedal->SetText(std::to_string(entry.Score));
    frameSelf->SetActive(isPinned);
    imgAvatar->Load(entry.Avatar);
}
