// Defines the battle pass, which counts kills. Stored names and settings call it Varuziv.
#include "save/quests/BattlePass.h"

#include "content/store/BattlePass.h"
#include "framework/Events.h"
#include "save/Search.h"
#include "save/events/DefineEvent.h"
#include "save/player/Offers.h"

namespace {
BattlePassSave& battlePass = Save::BattlePassVaruziv;

void GrantReachedRewards() {
    const int reachedStep = FindLastReachedStep(Base::BattlePass, battlePass.Enemy);
    GrantPassRewards(battlePass, Base::BattlePass, reachedStep, battlePass.BoughtPremium);
}

bool UnlockPremium() {
    const bool isOfferOwned = Save::Offer.CheckOfferIsOwn(OfferType::BattlePass);
    if (!isOfferOwned) Save::Offer.RecordPurchase(OfferType::BattlePass);
    const bool isNewlyUnlocked = battlePass.BuyPremium();
    On::BuyOffer.Post(OfferType::BattlePass);
    return isNewlyUnlocked;
}

// The number of purchases belongs to an event period, but is part of the record of all offers.
OfferSave* FindOffer() { return FindValue(Save::Offer.Dictionary, OfferType::BattlePass); }

Value GetPurchaseCount() {
    const OfferSave* offer = FindOffer();
    return offer ? MakeValue(offer->Buy) : Value();
}

void SetPurchaseCount(const Value& storedCount) {
    OfferSave* offer = FindOffer();
    if (!offer) return;
    ReadValue(storedCount, offer->Buy);
    SanitizeLoadedData(offer->Buy);
}

// Both dates have the same default value, so the battle pass is inactive until its dates are announced.
Announcement GetAnnouncement() {
    const std::string placeholderDate = "2023-11-07 06:00";
    return {.Start = {.Name = "Time_Start_Banner_Varuziv", .Default = placeholderDate},
            .End = {.Name = "Time_End_Banner_Varuziv", .Default = placeholderDate}};
}
}  // namespace

EventDefinition DefineBattlePass() {
    return {.Id = GameEvent::BattlePass,
            .Announcement = GetAnnouncement(),
            .ActionCounters = {{PlayerAction::DefeatEnemy, [](int64_t kills) { battlePass.AddEnemy(int(kills)); }}},
            .PassNameTextKey = "BattlePass/Varuziv",
            .UnlockPremium = UnlockPremium,
            .PeriodRecords = {RECORD(BattlePassSave, BattlePassVaruziv, .StorageKey = "BattlePass",
                                     .CloudName = "BattlePass")},
            .PeriodDataInOtherRecords = {{.GetContent = GetPurchaseCount, .ReplaceContent = SetPurchaseCount}},
            .GrantReachedRewards = GrantReachedRewards,
            .ResetPeriodData = [] { battlePass.Reset(); }};
}
