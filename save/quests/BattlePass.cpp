#include "save/quests/BattlePass.h"

#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/player/Offers.h"

BattlePassSave Save::BattlePassVaruziv;
BattlePassCharacterCollectionSave Save::BattlePassCharacterCollectionSave;

bool BattlePassSave::CheckLife() {
    OfferSave& offer = Save::Offer.Open(OfferType::BattlePass);
    if (offer.Forever || !UnbiasedTime::HasCertainlyPassed(offer.LastOpenTime)) return true;
    offer.Reset();
    Reset();
    Save::MarkChanged();
    return false;
}

void BattlePassSave::Reset() {
    ResetPass();
    if (Save::Offer.CheckOfferIsOwn(OfferType::BattlePass)) Save::Offer.Open(OfferType::BattlePass).Reset();
}

void BattlePassCharacterSave::Reset() {
    ResetPass();
    On::ResetBattlePassCharacter.Post(Type);
}

BattlePassCharacterSave& BattlePassCharacterCollectionSave::Open(HeroType type) {
    BattlePassCharacterSave& pass = Dictionary[type];
    pass.Type = type;
    return pass;
}

bool BattlePassCharacterCollectionSave::CheckOfferIsOwn(HeroType type) const {
    auto* pass = FindValue(Dictionary, type);
    return pass && pass->BoughtPremium;
}

void BattlePassCharacterCollectionSave::Fix() { Open(HeroType::Gojo); }
