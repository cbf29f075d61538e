// Figures on the screens of events that change with the calendar.
#include "engine/view/Puppet.h"
#include "save/RemoteConfig.h"
#include "save/player/Stats.h"

namespace {
// A puppet that is whoever is due just now.
class CalendarFigure : public Component {
protected:
    virtual std::string Due() const = 0;

private:
    void OnEnable() override { RunWhileLive(Follow(), Segment::Real); }
    Routine Follow() {
        for (;; co_await Seconds(1)) Get<Puppet>()->puppet = Figure::Find(Due());
    }
};

class BannerHeroFigure : public CalendarFigure {
    std::string Due() const override { return "Hero/" + std::to_string(int(Utils::GetBannerHeroWeek())); }
};
COMPONENT(BannerHeroFigure)

class DailyBossFigure : public CalendarFigure {
    std::string Due() const override { return "Enemy/" + std::to_string(Save::RemoteConfig.DailyBoss()); }
};
COMPONENT(DailyBossFigure)
}  // namespace
