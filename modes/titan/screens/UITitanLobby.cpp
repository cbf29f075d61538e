#include "content/bosses/Titan.h"
#include "framework/Draws.h"
#include "modes/shared/freeforall/Lobby.h"
#include "modes/shared/freeforall/UILobby.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/run/Zone.h"
#include "ui/events/spec/EventSpec.h"

namespace {
// The lobby of the titan battle. Opponents have about the same power as the player. The ticket is deducted when the
// lobby is full.
class UITitanLobby : public UILobby {
    HeroPvpData GetHeroData(int tournamentPoints) const override {
        const TitanConfigEntity& config = Base::TitanConfig();
        HeroPvpData bot =
            Lobby::GetHeroData(tournamentPoints, GetAllHeroesInLobby(), config.LobbyRarityExceptMaxHero / 100);
        auto power = float(Save::Hero.Power);
        float spread = power * config.BattleDmgBotDiffMain / 100;
        bot.PowerRange = int(MathExtension::Random(power - spread, power + spread));
        return bot;
    }

    float GetNextOpponentDelay() const override {
        return MathExtension::Random(Tuning().MinHeroWatingAppear, Tuning().MaxHeroWatingAppear);
    }

    void OnAllOpponentsFound() override {
        const EventSpec& titan = EventSpec::Get(GameEvent::Titan);
        titan.Ticket.PayForRun();
        titan.Run.CountRun();
        Live::Zone.Clear();
        Live::Zone.SetZone(titan.Run.Zone);
        Live::ZoneTitan.HeroPvpDatas = GetAllHeroesInLobby();
    }
};
COMPONENT(UITitanLobby, UILobby)
}  // namespace
