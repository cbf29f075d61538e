// The event of the current banner hero. Each day, the player has a few attempts for its battle. NewHeroMissions.cpp and
// NewHeroPurchases.cpp contain the rest of the player's progress.
#include "save/events/NewHero.h"

#include "save/player/User.h"

NewHeroModeSave Save::NewHeroMode;
TicketNewHeroCollectionSave Save::TicketNewHero;

void NewHeroModeSave::UseAttempt() {
    RemainingAttempts() = std::max(RemainingAttempts() - 1, 0);
    On::ChangeStamina.Post();
}

void NewHeroModeSave::AddAttempt() {
    RemainingAttempts() = std::min(RemainingAttempts() + 1, Constant::MaxHeart);
    On::ChangeStamina.Post();
}

void NewHeroModeSave::NextDay() {
    RemainingAttempts() = Constant::MaxHeart;
    IsTriedFirstTimeInDay = false;
}

void NewHeroModeSave::Reset() {
    RemainingAttempts() = Constant::MaxHeart;
    IsTriedFirstTimeInDay = false;
    NewHeroEnable = true;
    Progress().Reset();
}

void NewHeroModeSave::Fix() {
    Base::SetBannerHero(Save::RemoteConfig.HeroBannerS());  // the event's tables then contain rewards for this hero
    Progress().Fix();
}
