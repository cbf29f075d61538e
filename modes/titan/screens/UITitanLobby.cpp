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
    HeroPvpData GetHeroData(int playerPoints) const override {
        const TitanConfigEntity& config = Base::TitanConfig();
        const float chanceOfRandomHero = config.LobbyRarityExceptMaxHero / 100;
        HeroPvpData bot = Lobby::GetHeroData(playerPoints, GetAllHeroesInLobby(), chanceOfRandomHero);
        const float playerPower = float(Save::Hero.Power);
        const float maxDifference = playerPower * config.BattleDmgBotDiffMain / 100;
        bot.PowerRange = int(MathExtension::Random(playerPower - maxDifference, playerPower + maxDifference));
        return bot;
    }

    float GetNextOpponentDelay() const override {
        return MathExtension::Random(Tuning().MinHeroWatingAppear, Tuning().MaxHeroWatingAppear);
    }

    void PrepareBattle() override {
        const EventSpec& titanEvent = EventSpec::Get(GameEvent::Titan);
        titanEvent.Ticket.PayForRun();
        titanEvent.Run.CountRun();
        Live::Zone.Clear();
        Live::Zone.SetZone(titanEvent.Run.Zone);
        Live::ZoneTitan.HeroPvpDatas = GetAllHeroesInLobby();
    }
};
COMPONENT(UITitanLobby, UILobby);
}  // namespace
