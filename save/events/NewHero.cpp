// The event of the current banner hero. Each day, the player has a few attempts for its battle. NewHeroMissions.cpp and
// NewHeroPurchases.cpp contain the rest of the player's progress.
#include "save/events/NewHero.h"

#include "save/player/User.h"

NewHeroModeSave Save::NewHeroMode;
TicketNewHeroCollectionSave Save::TicketNewHero;

void NewHeroModeSave::UseAttempt() {
    SetRemainingAttempts(std::max(RemainingAttempts() - 1, 0));
    On::ChangeStamina.Post();
}

void NewHeroModeSave::AddAttempt() {
    SetRemainingAttempts(std::min(RemainingAttempts() + 1, Constant::MaxHeart));
    On::ChangeStamina.Post();
}

void NewHeroModeSave::OnDailyReset() {
    SetRemainingAttempts(Constant::MaxHeart);
    IsTriedFirstTimeInDay = false;
}

void NewHeroModeSave::Reset() {
    SetRemainingAttempts(Constant::MaxHeart);
    IsTriedFirstTimeInDay = false;
    NewHeroEnable = true;
    Progress().Reset();
}

void NewHeroModeSave::BringUpToDate() {
    Base::SetBannerHero(Save::RemoteConfig.HeroBannerS());  // the event's tables then contain rewards for this hero
    Progress().AdaptToTables();
}
