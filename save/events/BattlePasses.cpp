// Defines the main battle pass and the battle pass of a hero.
#include "content/store/BattlePass.h"
#include "framework/Events.h"
#include "save/Search.h"
#include "save/events/DefineEvent.h"
#include "save/player/Offers.h"
#include "save/quests/BattlePass.h"

namespace {
BattlePassSave& battlePass = Save::BattlePassVaruziv;

void GrantReachedRewards(BattlePassProgress& pass, const CountedPassTable& steps) {
    const int reachedStep = FindLastReachedStep(steps, pass.Enemy);
    GrantPassRewards(pass, steps, reachedStep, pass.BoughtPremium);
}

bool UnlockBattlePass() {
    const bool isOfferOwned = Save::Offer.CheckOfferIsOwn(OfferType::BattlePass);
    if (!isOfferOwned) Save::Offer.RecordPurchase(OfferType::BattlePass);
    const bool isNewlyUnlocked = battlePass.BuyPremium();
    On::BuyOffer.Post(OfferType::BattlePass);
    return isNewlyUnlocked;
}

OfferSave* FindBattlePassOffer() { return FindValue(Save::Offer.Dictionary, OfferType::BattlePass); }

Value GetBattlePassPurchaseCount() {
    const OfferSave* offer = FindBattlePassOffer();
    return offer ? MakeValue(offer->Buy) : Value();
}

void SetBattlePassPurchaseCount(const Value& storedCount) {
    OfferSave* offer = FindBattlePassOffer();
    if (!offer) return;
    ReadValue(storedCount, offer->Buy);
    SanitizeLoadedData(offer->Buy);
}

// Both dates have the same default value, so the battle pass is inactive until its dates are announced.
Announcement GetBattlePassAnnouncement() {
    const std::string placeholderDate = "2023-11-07 06:00";
    return {.Start = {.Name = "Time_Start_Banner_Varuziv", .Default = placeholderDate},
            .End = {.Name = "Time_End_Banner_Varuziv", .Default = placeholderDate}};
}

BattlePassCharacterSave& GetHeroPass() { return Save::BattlePassCharacterCollectionSave.Open(HeroType::Gojo); }

bool UnlockHeroPass() {
    const bool isNewlyUnlocked = GetHeroPass().BuyPremiumSuccess();
    On::BuyBattlePassCharacter.Post(HeroType::Gojo);
    return isNewlyUnlocked;
}

Value GetHeroPassContent() { return MakeValue(GetHeroPass()); }

void ReplaceHeroPassContent(const Value& storedPass) {
    BattlePassCharacterSave pass;
    ReadValue(storedPass, pass);
    SanitizeLoadedData(pass);
    GetHeroPass() = pass;
}

Announcement GetHeroPassAnnouncement() {
    return {.Start = {.Name = "Time_Start_Banner_Rovaza", .Default = "2023-11-07 06:00"},
            .End = {.Name = "Time_End_Banner_Rovaza", .Default = "2023-12-06 06:00"}};
}
}  // namespace

EventDefinition DefineBattlePass() {
    return {.Id = GameEvent::BattlePass,
            .Announcement = GetBattlePassAnnouncement(),
            .ActionCounters = {{PlayerAction::DefeatEnemy, [](int64_t kills) { battlePass.AddEnemy(int(kills)); }}},
            .PassNameTextKey = "BattlePass/Varuziv",
            .UnlockPremium = UnlockBattlePass,
            .PeriodRecords = {RECORD(BattlePassSave, BattlePassVaruziv, .StorageKey = "BattlePass",
                                     .CloudName = "BattlePass")},
            .PeriodDataInOtherRecords = {{.GetContent = GetBattlePassPurchaseCount,
                                          .ReplaceContent = SetBattlePassPurchaseCount}},
            .GrantReachedRewards = [] { GrantReachedRewards(battlePass, Base::BattlePass); },
            .ResetPeriodData = [] { battlePass.Reset(); }};
}

EventDefinition DefineHeroPass() {
    return {.Id = GameEvent::HeroPass,
            .Announcement = GetHeroPassAnnouncement(),
            .ActionCounters = {{PlayerAction::DefeatEnemy, [](int64_t kills) { GetHeroPass().AddEnemy(int(kills)); }}},
            .PassNameTextKey = "BattlePass/Rovaza",
            .UnlockPremium = UnlockHeroPass,
            .PeriodDataInOtherRecords = {{.GetContent = GetHeroPassContent, .ReplaceContent = ReplaceHeroPassContent}},
            .PersistentRecords = {RECORD(BattlePassCharacterCollectionSave, BattlePassCharacterCollectionSave,
                                         .StorageKey = "BattlePassCharacter",
                                         .CloudName = "BattlePassCharacterCollection")},
            .GrantReachedRewards = [] { GrantReachedRewards(GetHeroPass(), Base::BattlePassRovaza); },
            .ResetPeriodData = [] { GetHeroPass().Reset(); }};
}
