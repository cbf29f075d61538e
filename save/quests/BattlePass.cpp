/*
 * Restarts battle passes and looks up those of heroes. The main pass is tied to a store offer and
 * restarts with it, while hero passes sit in a map and announce their reset through an event.
 */
#include "save/quests/BattlePass.h"

#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/player/Offers.h"

BattlePassSave Save::BattlePassVaruziv;
BattlePassCharacterCollectionSave Save::BattlePassCharacterCollectionSave;

bool BattlePassSave::CheckLife() {
    OfferSave& offer = Save::Offer.Unlock(OfferType::BattlePass);
    if (offer.Forever || !UnbiasedTime::HasPassedOnTrustedClock(offer.SaleEnd())) return true;
    offer.Reset();
    Reset();
    Save::MarkRecordsChanged();
    return false;
}

void BattlePassSave::Reset() {
    ResetProgress();
    if (Save::Offer.WasBought(OfferType::BattlePass)) Save::Offer.Unlock(OfferType::BattlePass).Reset();
}

void BattlePassCharacterSave::Reset() {
    // This clears only the base class part, so `Type` still names the hero for the event.
    ResetProgress();
    On::ResetBattlePassCharacter.Post(Type);
}

BattlePassCharacterSave& BattlePassCharacterCollectionSave::Open(HeroType heroType) {
    BattlePassCharacterSave& pass = Dictionary[heroType];
    // A newly created entry has the type `Max` until this line sets it.
    pass.Type = heroType;
    return pass;
}

bool BattlePassCharacterCollectionSave::CheckOfferIsOwn(HeroType heroType) const {
    auto* pass = FindValue(Dictionary, heroType);
    return pass && pass->BoughtPremium;
}

void BattlePassCharacterCollectionSave::BringUpToDate() { Open(HeroType::Gojo); }
