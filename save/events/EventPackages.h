#pragma once

// Each counts one more take of an event's package, paid or free, and tells who listens.
namespace EventPackages {
void CountHalloween(int id);
void CountChristmas(int id);
void CountDailyBoss(int id);
void CountTitan(int id);
void CountNewHero(int id);
void CountPizza(int id);
void CountBingo(int id);
void CountWheel(int id);
}  // namespace EventPackages
