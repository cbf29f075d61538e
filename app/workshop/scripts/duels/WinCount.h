#pragma once

// Sets the number of victories in the last `duels` or `brawls` command, for the condition `won`.
void SetWinCount(int count);
