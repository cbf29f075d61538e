#pragma once

class Player;

// What the player has learnt in the campaign's run, which goes on in another battle or another day.
namespace RunPicks {
// The hero can do again what he could when the run was kept.
void GiveBack(Player& hero);
// The run goes on with what he has learnt by now. Whoever leaves before plays the level again without it, also without
// the cards that he has paid for.
void Keep(const Player& hero);
}  // namespace RunPicks
