#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/RowList.h"
#include "engine/screen/Text.h"
#include "panels/online/WebImage.h"
#include "services/account/ArenaCalls.h"

// One player on the leaderboard.
class UITournament_RankItem : public Component, public ListRow {
public:
    Text *txtName = nullptr, *txtRank = nullptr, *txtMedal = nullptr;
    Image* iconRank = nullptr;  // a medal in place of the number
    Object* frameSelf = nullptr;
    WebImage* imgAvatar = nullptr;
    FIELDS(txtName, txtRank, txtMedal, iconRank, frameSelf, imgAvatar)

    // Asks the leaderboard for that entry.
    void onUpdateItem(int entry) override;
    int getIndex() const { return index; }
    // The pinned row has a frame of its own.
    void UpdateView(const ArenaRankModel& model, bool isPinned);

private:
    int index = -1;
};
