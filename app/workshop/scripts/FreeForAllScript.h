#pragma once

// Returns the player's place in the arena or the titan battle, counted from 1. Throws a ScriptError outside of these
// battles.
int GetPlayerPlace();
