#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/RowList.h"
#include "engine/screen/Text.h"
#include "panels/online/WebImage.h"
#include "services/account/ArenaCalls.h"

// A row of the leaderboard.
class UITournament_RankItem : public Component, public ListRow {
public:
    Text *txtName = nullptr, *txtRank = nullptr, *txtMedal = nullptr;
    Image* iconRank = nullptr;  // medal that replaces the rank's number
    Object* frameSelf = nullptr;
    WebImage* imgAvatar = nullptr;
    FIELDS(txtName, txtRank, txtMedal, iconRank, frameSelf, imgAvatar)

    // Requests the data of this entry from the leaderboard.
    void onUpdateItem(int entryIndex) override;
    int getIndex() const { return index; }
    // Shows an entry. `isPinned` adds a special frame for the player's row.
    void UpdateView(const ArenaRankModel& entry, bool isPinned = false);
    void ShowPinnedEntry(const ArenaRankModel& entry) { UpdateView(entry, true); }

private:
    // Shows the rank as a number, or as a medal for the first three ranks.
    void ShowRank(int rank);

    int index = -1;
};
