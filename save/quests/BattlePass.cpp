#include "save/quests/BattlePass.h"

#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/player/Offers.h"

BattlePassSave Save::BattlePassVaruziv;
BattlePassCharacterCollectionSave Save::BattlePassCharacterCollectionSave;

bool BattlePassSave::CheckLife() {
    OfferSave& offer = Save::Offer.Open(OfferType::BattlePass);
    if (offer.Forever || !UnbiasedTime::IsOver(offer.LastOpenTime)) return true;
    offer.Reset();
    Reset();
    Save::Changed();
    return false;
}

void BattlePassSave::Reset() {
    Restart();
    if (Save::Offer.CheckOfferIsOwn(OfferType::BattlePass)) Save::Offer.Open(OfferType::BattlePass).Reset();
}

void BattlePassCharacterSave::Reset() {
    Restart();
    On::ResetBattlePassCharacter.Post(Type);
}

BattlePassCharacterSave& BattlePassCharacterCollectionSave::Open(HeroType type) {
    BattlePassCharacterSave& pass = Dictionary[type];
    pass.Type = type;
    return pass;
}

bool BattlePassCharacterCollectionSave::CheckOfferIsOwn(HeroType type) const {
    auto* pass = FindKey(Dictionary, type);
    return pass && pass->BoughtPremium;
}

void BattlePassCharacterCollectionSave::Fix() { Open(HeroType::Gojo); }
