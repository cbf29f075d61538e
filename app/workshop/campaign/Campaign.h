#pragma once
#include <string>
#include <vector>

// Lets the autopilot play zones with a typical hero, and prints a line for each zone: wins, duration, the boss fight,
// the number of enemies, and the slowest step. Returns the program's exit code, which is 1 if an argument is invalid or
// a run failed.
//
// The arguments are zone numbers from 1 and these options. By default, all zones are played, or three to compare
// heroes.
//     seeds=4     number of runs for each zone
//     from=11     first random seed
//     cores=3     number of parallel runs; default: one for each processor core
//     behind=15   makes the hero as strong as a typical hero 15 zones earlier
//     straight    makes the hero walk in one direction while there are enemies
//     items       plays the variant with special items and without experience
//     levels      also prints a line for each level
//     heroes      prints a line for each hero instead of each zone; all heroes have the same level and equipment
//     hero=6      prints a line for this hero only
int RunCampaignTestCommand(const std::vector<std::string>& arguments);
