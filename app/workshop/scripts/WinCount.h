#pragma once

// The number of victories in the last `duels` or `brawls` command, for the condition `won`.
inline int WinCount = 0;
