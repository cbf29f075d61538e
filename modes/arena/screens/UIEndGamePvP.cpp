#include "framework/Texts.h"
#include "modes/arena/PvpGameManager.h"
#include "modes/arena/screens/RewardIcons.h"
#include "modes/shared/freeforall/UIPlaceReward.h"
#include "panels/rewards/Pay.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"

namespace {
// Returns all gains except for medals.
std::vector<LootData> GetMultipliableGains(const ArenaReward& reward) {
    std::vector<LootData> multipliableGains;
    for (const LootData& gain : reward.Gains) {
        const bool isMedal = gain.AsCurrency()->Type == CurrencyType::Medal;
        if (!isMedal) multipliableGains.push_back(gain);
    }
    return multipliableGains;
}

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
        const bool isPaid = Pay({CurrencyType::Diamond, Tuning().ClaimDiamondPvp});
        if (isPaid) MultiplyRewardsAndLeave(Tuning().XvalueDiamondPvp);
    }

private:
    void OnWake() override { Listen(On::RewardEndGamePvP, &UIEndGamePvP::OnRewardEndGame); }

    void OnRewardEndGame() {
        if (IsActive()) return;
        const ArenaReward& reward = PvpGameManager::GetCurrent()->GetReward();
        ShowRankReward(GetPlayer()->Top, GetMultipliableGains(reward), Tuning().XvalueAdsPvp);
        CreateArenaRewardIcons(reward, *contentReward);
        txtXvalueDiamond->SetText(GetClaimButtonText(Tuning().XvalueDiamondPvp));
        txtClaimDiamond->SetText(MathExtension::Show(double(Tuning().ClaimDiamondPvp)));
        ShowButtonsForAudience();
    }

    // Shows only the buttons that the player's group of an A/B test can use.
    void ShowButtonsForAudience() {
        enum Audience { AdsAndDiamonds = 1, OnlyAds, OnlyDiamonds };
        const int audience = Save::RemoteConfig.GetNumber("ab_audience_pvp");
        btnAds->SetActive(audience == AdsAndDiamonds || audience == OnlyAds);
        btnDiamond->SetActive(audience == AdsAndDiamonds || audience == OnlyDiamonds);
    }
};
COMPONENT(UIEndGamePvP, UIPlaceReward);
}  // namespace
