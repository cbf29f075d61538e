#pragma once
#include "content/database/Table.h"

ENUM(BuyEnergyType, Diamond, Ads)

// How something can be had again on the same day.
struct BuyEntity {
    BuyEnergyType Type = BuyEnergyType::Diamond;
    int DailyLeft = 0;  // times a day
    int Cost = 0;       // diamonds
    FIELDS(Type, DailyLeft, Cost)
};

struct TicketPriceEntity : BuyEntity {
    int AmountEnergy = 0;  // how much of it
    FIELDS_AFTER(BuyEntity, AmountEnergy)
};
using TicketPrices = Table<BuyEnergyType, TicketPriceEntity>;

namespace Base {
extern TicketPrices BonusEnergy;
extern TicketPrices BonusTicket;  // of the daily boss, the new hero, the titan and the pizza battle
extern Table<BuyEnergyType, BuyEntity> IdleRewardQuick;
}  // namespace Base
