#include "framework/Texts.h"
#include "modes/arena/PvpGameManager.h"
#include "modes/arena/screens/RewardIcons.h"
#include "modes/shared/freeforall/UIPlaceReward.h"
#include "panels/rewards/Pay.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"

namespace {
// Shows the arena rewards. The player can multiply them by watching an ad or by paying diamonds. Medals are not
// multiplied.
class UIEndGamePvP : public UIPlaceReward {
public:
    Object* btnDiamond = nullptr;
    Text *txtXvalueDiamond = nullptr, *txtClaimDiamond = nullptr;
    FIELDS_AFTER(UIPlaceReward, btnDiamond, txtXvalueDiamond, txtClaimDiamond)
    ACTIONS(OnClaimDiamond)

    void OnClaimDiamond() {
        if (!AcceptsInput()) return;
        if (Pay({CurrencyType::Diamond, Tuning().ClaimDiamondPvp})) MultiplyRewardsAndLeave(Tuning().XvalueDiamondPvp);
    }

private:
    void OnWake() override { Listen(On::RewardEndGamePvP, &UIEndGamePvP::OnRewardEndGame); }

    void OnRewardEndGame() {
        if (IsActive()) return;
        const ArenaReward& reward = PvpGameManager::S()->GetReward();
        std::vector<LootData> multipliedGains = reward.Gains;
        std::erase_if(multipliedGains,
                      [](const LootData& gain) { return gain.AsCurrency()->Type == CurrencyType::Medal; });
        ShowRankReward(Player::S()->Top, multipliedGains, Tuning().XvalueAdsPvp);
        CreateArenaRewardIcons(reward, *contentReward);
        txtXvalueDiamond->SetText(GetClaimButtonText(Tuning().XvalueDiamondPvp));
        txtClaimDiamond->SetText(MathExtension::Show(double(Tuning().ClaimDiamondPvp)));

        enum Audience { Both = 1, AdsOnly, DiamondsOnly };
        auto audience = int(Save::RemoteConfig.GetNumber("ab_audience_pvp"));
        btnAds->SetActive(audience == Both || audience == AdsOnly);
        btnDiamond->SetActive(audience == Both || audience == DiamondsOnly);
    }
};
COMPONENT(UIEndGamePvP, UIPlaceReward)
}  // namespace
