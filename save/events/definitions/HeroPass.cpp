// Defines the battle pass of a hero, which also counts kills. Stored names and settings call it Rovaza.
#include "content/store/BattlePass.h"
#include "framework/Events.h"
#include "save/events/DefineEvent.h"
#include "save/quests/BattlePass.h"

namespace {
// The record can contain passes of several heroes, but only this hero has one.
constexpr HeroType PassHero = HeroType::Gojo;
BattlePassCharacterSave& GetHeroPass() { return Save::BattlePassCharacterCollectionSave.Open(PassHero); }

void GrantReachedRewards() {
    BattlePassCharacterSave& pass = GetHeroPass();
    const int reachedStep = FindLastReachedStep(Base::BattlePassRovaza, pass.Enemy);
    GrantPassRewards(pass, Base::BattlePassRovaza, reachedStep, pass.BoughtPremium);
}

bool UnlockPremium() {
    const bool isNewlyUnlocked = GetHeroPass().BuyPremium();
    On::BuyBattlePassCharacter.Post(PassHero);
    return isNewlyUnlocked;
}

// The pass belongs to an event period, but the record that contains it does not.
Value GetContent() { return MakeValue(GetHeroPass()); }

void ReplaceContent(const Value& storedPass) {
    BattlePassCharacterSave newPass;
    ReadValue(storedPass, newPass);
    SanitizeLoadedData(newPass);
    BattlePassCharacterSave& heroPass = GetHeroPass();
    heroPass = newPass;
}
}  // namespace

EventDefinition DefineHeroPass() {
    return {.Id = GameEvent::HeroPass,
            .Announcement = {{.Start = {.Name = "Time_Start_Banner_Rovaza", .Default = "2023-11-07 06:00"},
                              .End = {.Name = "Time_End_Banner_Rovaza", .Default = "2023-12-06 06:00"}}},
            .ActionCounters = {{PlayerAction::DefeatEnemy, [](int64_t kills) { GetHeroPass().AddEnemy(int(kills)); }}},
            .PassNameTextKey = "BattlePass/Rovaza",
            .UnlockPremium = UnlockPremium,
            .PeriodDataInOtherRecords = {{.GetContent = GetContent, .ReplaceContent = ReplaceContent}},
            .PersistentRecords = {RECORD(BattlePassCharacterCollectionSave, BattlePassCharacterCollectionSave,
                                         .StorageKey = "BattlePassCharacter",
                                         .CloudName = "BattlePassCharacterCollection")},
            .GrantReachedRewards = GrantReachedRewards,
            .ResetPeriodData = [] { GetHeroPass().Reset(); }};
}
