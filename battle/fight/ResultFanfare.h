#pragma once

// These functions play the fanfare for the result of a battle. The tune of the battle ends, and the tune of the menu
// starts after the fanfare.
void PlayVictoryFanfare();
void PlayDefeatFanfare();
