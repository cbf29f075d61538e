#pragma once
#include "content/seasonal/Pizza.h"
#include "engine/base/DateTime.h"
#include "framework/Constant.h"
#include "save/events/Missions.h"
#include "save/player/DailyLimits.h"

EVENT(ChangeHeartPizza, 223)
EVENT(OnChangePizza, 228)
EVENT(CompleteMissionPizza, 232)

// The pizza event; where it is stored it is called battle food.
class BattleFoodSave : public BaseDataSave {
public:
    int Heart = Constant::MaxHeart;
    int Pizza = 0;           // collected in this event; the pass counts them
    int NewPizzaAmount = 0;  // left to spend
    int ReceivedFree = -1;
    int ReceivedPremium = -1;
    int CanGet = -1;  // the step of the pass that has been reached, from 0
    int Level = 0;    // as the pass's screen last showed it, with Progress
    float Progress = 0;
    std::vector<MissionSave<PizzaMissionType>> Missions;
    std::vector<PackageSave> Packages;
    std::vector<ExchangeSave> Exchanges;
    DateTime EndTime;
    FIELDS(Heart, Pizza, NewPizzaAmount, ReceivedFree, ReceivedPremium, CanGet, Level, Progress, Missions, Packages,
           Exchanges, EndTime)

    void StackMission(PizzaMissionType type, int value);
    void IncreasePizza(int value);
    void SubtractPizza(int value);
    // Pays a run, and counts it.
    void SubtractHeart();
    void PlusHeart();
    MissionSave<PizzaMissionType>* GetMission(int id) { return FindEntry(Missions, id); }
    PackageSave* GetPackage(int id) { return FindEntry(Packages, id); }
    void ClaimMission(int id) { CountClaim(Missions, id); }
    void ClaimExchangeItem(int id) { CountClaim(Exchanges, id); }
    void BuyPackage(int id) { CountClaim(Packages, id); }
    void CheckCanGet() { CanGet = GetReachedStep(Base::MissionBattleFood, Pizza); }
    // A new event begins.
    void Reset();
    void NextDay() override { Heart = Constant::MaxHeart; }
    void Fix() override;
};

// The tickets that he can still get today.
struct TicketPizzaCollectionSave : PricedLimitSave<Base::BonusTicket> {};

namespace Save {
extern BattleFoodSave BattleFood;
extern TicketPizzaCollectionSave TicketPizza;
}  // namespace Save
