#pragma once
#include <string>
#include <vector>

// Lets the autopilot play zones with the usual hero, and prints a line for each: wins, minutes, seconds of the last
// boss and how much of them he was frozen or stunned, enemies alive, the slowest step.
// The words name the zones as the menu counts them, from 1 (none: all), and may say
//     seeds=4     so many runs of each
//     from=11     their first seed, for runs that nobody has tuned on
//     cores=3     so many at once; one on each core of the machine otherwise
//     behind=15   the hero of so many zones earlier
//     straight    he holds one direction
//     items       the other variant, whose heroes have special items and earn no experience
//     levels      a line for each level, too
//     heroes      a line for each hero instead: all are equally strong in level, stars and gear, and fight the same
//                 battles; last comes what their own skill does. Without zones: an early one, a middle one, a late one
//     hero=6      a line for that one alone
// Returns what the program shall end with: 1 if a word is not understood or a run failed.
int MeasureCampaign(const std::vector<std::string>& options);
