// The end of a match in the arena. The clock calls OnTimeUp(), which ends the match, grants the rewards, and then shows
// the ranking. A player who leaves earlier gets no rewards.
#include "battle/map/Pickup.h"
#include "modes/arena/PvpGameManager.h"
#include "modes/arena/ZonePvp.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "save/player/General.h"
#include "save/run/Level.h"
#include "services/analytics/FirebaseManager.h"

void PvpGameManager::OnTimeUp() {
    if (IsOver()) return;  // the player has already left the match
    Player& player = *GetPlayer();
    Pickups::GetCurrent()->CollectFlyingPickups(player);  // before the end, so that they still count for the rank
    StopFight();
    RemoveMonsters();
    const int playerRank = player.Top;  // 0 = first
    GrantRewards(playerRank);
    MarkMatchAsCompleted();
    PostResultEvents(playerRank);
    Run(ShowTimeUp(playerRank), Segment::Real);
}

// Saves the rewards before the ranking is shown, so that they are not lost if the game closes.
void PvpGameManager::GrantRewards(int playerRank) {
    reward = ArenaReward::Calculate(playerRank, Live::ZonePvp.Currency);
    reward.Grant();
}

void PvpGameManager::MarkMatchAsCompleted() {
    GameManager::WasLastBattleSuccessful = true;  // each complete match is a success, whatever the rank
    Save::General.IsQuitWhilePlayingPvP = false;
    Save::MarkRecordsChanged();
}

// The result changes the same rank as that of a ranked duel, which the code calls a tournament. So this posts the same
// events. A medal counts as a victory.
void PvpGameManager::PostResultEvents(int playerRank) {
    const bool hasMedal = playerRank < PlaceMedal::MedalCount;
    if (hasMedal) On::TournamentVictory.Post();
    else On::TournamentDefeat.Post();
    On::EndCDTime.Post();  // the countdown has ended
}

Routine PvpGameManager::ShowTimeUp(int playerRank) {
    constexpr double messageDuration = 2;  // seconds
    co_await Seconds(messageDuration);
    On::ShowTimeUp.Post();
    FirebaseManager::OnEndPvp(playerRank);
}
