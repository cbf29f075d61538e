#pragma once
#include "content/database/Table.h"

ENUM(BuyEnergyType, Diamond, Ads)
using PaymentMethod = BuyEnergyType;  // also for tickets, rewards and other purchases than energy

// The price and the daily limit of an item that players can buy several times a day.
struct BuyEntity {
    BuyEnergyType Type = BuyEnergyType::Diamond;
    int DailyLeft = 0;  // maximum number of purchases per day
    int Cost = 0;       // price in diamonds
    FIELDS(Type, DailyLeft, Cost)
};

struct TicketPriceEntity : BuyEntity {
    int AmountEnergy = 0;  // amount of energy or tickets
    FIELDS_AFTER(BuyEntity, AmountEnergy)
};
using TicketPrices = Table<BuyEnergyType, TicketPriceEntity>;

namespace Base {
extern TicketPrices BonusEnergy;
extern TicketPrices BonusTicket;  // tickets for the daily boss, new hero, titan and pizza battles
extern Table<BuyEnergyType, BuyEntity> IdleRewardQuick;
}  // namespace Base
