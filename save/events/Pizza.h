#pragma once
#include "content/seasonal/Pizza.h"
#include "engine/base/DateTime.h"
#include "framework/Constant.h"
#include "save/events/Missions.h"
#include "save/player/DailyLimits.h"

EVENT(ChangeHeartPizza, 223)
EVENT(OnChangePizza, 228)
EVENT(CompleteMissionPizza, 232)  // a mission has made progress

// The player's progress in the pizza event, which is called "battle food" in stored data.
class BattleFoodSave : public BaseDataSave {
public:
    int Heart = Constant::MaxHeart;  // remaining attempts today
    int Pizza = 0;                   // pizzas collected in this event period, which determine the step of the pass
    int NewPizzaAmount = 0;          // pizzas left to spend
    // Indices of steps of the pass; -1 = none. `CanGet` is the last step that the player has reached. `ReceivedFree`
    // and `ReceivedPremium` are the last steps whose rewards the player has claimed.
    int ReceivedFree = -1;
    int ReceivedPremium = -1;
    int CanGet = -1;
    // `Level` and `Progress` are the state of the progress bar when the player last saw it.
    int Level = 0;
    float Progress = 0;
    std::vector<MissionSave<PizzaMissionType>> Missions;
    std::vector<PackageSave> Packages;
    std::vector<ExchangeSave> Exchanges;
    DateTime EndTime;
    FIELDS(Heart, Pizza, NewPizzaAmount, ReceivedFree, ReceivedPremium, CanGet, Level, Progress, Missions, Packages,
           Exchanges, EndTime)

    // Clear names for tickets, which the members call hearts, and for the two numbers of pizzas.
    int TicketCount() const { return Heart; }
    void SpendTicket() { SubtractHeart(); }
    void AddTicket() { PlusHeart(); }
    int CollectedPizzas() const { return Pizza; }
    int SpendablePizzas() const { return NewPizzaAmount; }

    // Adds progress to all missions of this type.
    void StackMission(PizzaMissionType missionType, int progressToAdd = 1);
    void IncreasePizza(int pizzasToAdd);
    // Deducts unspent pizzas.
    void SubtractPizza(int count);
    // Deducts an attempt and counts it for the missions.
    void SubtractHeart();
    void PlusHeart();
    MissionSave<PizzaMissionType>* GetMission(int missionId) { return FindEntry(Missions, missionId); }
    PackageSave* GetPackage(int packageId) { return FindEntry(Packages, packageId); }
    void ClaimMission(int missionId) { IncrementClaimCount(Missions, missionId); }
    void ClaimExchangeItem(int exchangedItemId) { IncrementClaimCount(Exchanges, exchangedItemId); }
    void BuyPackage(int packageId) { IncrementClaimCount(Packages, packageId); }
    // Updates the reached step of the pass.
    void CheckCanGet() { CanGet = FindLastReachedStep(Base::MissionBattleFood, Pizza); }
    // Resets the record for a new event period.
    void Reset();
    void OnDailyReset() override { Heart = Constant::MaxHeart; }
    void BringUpToDate() override;
};

// Daily limit for additional tickets of the pizza event.
struct TicketPizzaCollectionSave : PricedLimitSave<Base::BonusTicket> {};

namespace Save {
extern BattleFoodSave BattleFood;
extern TicketPizzaCollectionSave TicketPizza;
}  // namespace Save
