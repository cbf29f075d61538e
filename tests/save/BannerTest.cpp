#include "engine/base/Time.h"
#include "panels/rewards/Pay.h"
#include "save/RemoteConfig.h"
#include "save/Search.h"
#include "save/player/BannerDraw.h"
#include "save/player/Equipments.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "tests/support/Profile.h"

namespace {
using enum RarityEquipment;
constexpr int Featured = 14;

class Banner : public Profile {
protected:
    Banner() { SeedRandomGenerators(5); }

    SBannerSave& GetCounters() { return Save::SBanner.GetSBanner(Featured); }
    static void AdvanceOneSecond() {
        for (int i = 0; i < Time::StepsPerSecond; i++) Time::AdvanceOneStep();
    }
    // Returns a banner on which only guaranteed draws contain a hero.
    SBannerEntity CreateBannerWithoutLuck() {
        SBannerEntity row = Base::SBanner[Featured];
        row.HeroRate = 0;
        row.Rarity = Weights({0, 1});
        return row;
    }
};

// Counts the draws independently of the game, and checks all guarantees.
struct GuaranteeChecker {
    void Check(const LootData& result, bool batchHasHero) {
        sinceFeatured++;
        sinceEpic++;
        bool isHero = result.Type == LootType::Hero, isFeatured = isHero && result.GetIdOrAmount() == Featured;
        bool isHeroDue = sinceFeatured == Row.MaxSpecialSuper;
        if (isHeroDue) ASSERT_TRUE(isFeatured) << "draw " << Draws;
        if (!isHeroDue && sinceEpic >= 10) ASSERT_TRUE(!isHero && result.AsEquipment()->Rarity == Epic) << Draws;
        if (!isHeroDue && isHero) ASSERT_TRUE(heroesOfRound < 3 && !batchHasHero) << "draw " << Draws;
        if (isFeatured) sinceFeatured = 0;
        if (isHero) CheckHero(int(result.GetIdOrAmount()));
        else CheckPiece(std::get<EquipmentDataSuper>(result.Data));
        if (++Draws % 100 == 0) heroesOfRound = 0;
    }

    void CheckHero(int hero) {
        EXPECT_TRUE(hero == Featured || Contains(std::vector{0, 1, 2, 3, 5, 6}, hero)) << hero;
        heroesOfRound++;
        Heroes++;
    }

    void CheckPiece(const EquipmentDataSuper& piece) {
        Pieces[piece.Rarity]++;
        Kinds.insert({piece.Rarity, Base::Equipment[piece.Id].Type});
        ASSERT_EQ(piece.IsSuper, !Base::Equipment[piece.Id].Random);
        if (piece.Rarity < Epic) {
            ASSERT_FALSE(piece.IsSuper);
            return;
        }
        sinceEpic = 0;
        plainEpics = piece.IsSuper ? 0 : plainEpics + 1;
        ASSERT_LT(plainEpics, Base::RandomSCollection.size());
    }

    const SBannerEntity& Row;
    int Draws = 0, Heroes = 0;
    std::map<RarityEquipment, int> Pieces;
    std::set<std::pair<RarityEquipment, EquipmentType>> Kinds;
    int sinceFeatured = 0, sinceEpic = 0, heroesOfRound = 0, plainEpics = 0;
};
}  // namespace

TEST_F(Banner, DrawsKeepAllGuaranteesAndMatchTheShownRates) {
    const SBannerEntity& row = Base::SBanner[Featured];
    for (int times : {1, 10}) {
        Save::SBanner.Banner = {};
        GuaranteeChecker checker{row};
        while (checker.Draws < 100'000) {
            BannerDraw batch(row, GetCounters());
            int before = checker.Heroes;
            for (int i = 0; i < times; i++) checker.Check(batch.DrawReward(), checker.Heroes > before);
            ASSERT_FALSE(HasFailure());
        }
        double heroes = double(checker.Heroes) / checker.Draws, gear = checker.Draws - checker.Heroes;
        EXPECT_NEAR(heroes, row.HeroRate, .002) << times;
        for (auto rarity : GetEnumValues<RarityEquipment>())
            EXPECT_NEAR(checker.Pieces[rarity] / gear, row.Rarity[int(rarity)], .005) << GetEnumName(rarity) << times;
        EXPECT_EQ(checker.Kinds.size(), 3u * 6) << "each rarity must appear in each slot";
    }
}

TEST_F(Banner, GuaranteedHeroComesBeforeGuaranteedEpicPiece) {
    SBannerEntity row = CreateBannerWithoutLuck();
    GetCounters().CountSpecial = row.MaxSpecialSuper + 20;
    GetCounters().Count = 9;
    EXPECT_EQ(BannerDraw::GetDrawsUntilGuaranteedEpic(row, GetCounters()), 2);
    LootData result = BannerDraw(row, GetCounters()).DrawReward();
    EXPECT_EQ(result.Type, LootType::Hero);
    EXPECT_EQ(result.GetIdOrAmount(), Featured);
    EXPECT_EQ(GetCounters().CountSpecial, 0);
    EXPECT_EQ(BannerDraw::GetDrawsUntilGuaranteedEpic(row, GetCounters()), 1);
    EXPECT_EQ(BannerDraw(row, GetCounters()).DrawReward().AsEquipment()->Rarity, Epic);
}

TEST_F(Banner, DrawsAgainWithoutTheRarityEpicIfAnEpicPieceIsNotConfirmed) {
    SBannerEntity row = CreateBannerWithoutLuck();
    row.Rarity = Weights({0, 0, 0, 1, 1});
    std::map<RarityEquipment, int> seen;
    for (int i = 0; i < 50; i++) {
        seen[BannerDraw(row, GetCounters()).DrawReward().AsEquipment()->Rarity]++;
        EXPECT_EQ(GetCounters().LastCountRandomOpen, 0);
    }
    EXPECT_EQ(seen[Epic] + seen[Epic1], 50);
    EXPECT_GT(seen[Epic1], 40);
}

TEST_F(Banner, BatchCostsKeysOrDiamondsAndIsSavedWithItsResults) {
    struct {
        int Times;
        uint64_t Keys, Diamonds, KeysLeft, DiamondsLeft;
        size_t Results;
    } cases[] = {{1, 9, 300, 8, 300, 1}, {10, 9, 2700, 9, 0, 10},   {10, 10, 0, 0, 0, 10},
                 {1, 0, 300, 0, 0, 1},   {10, 9, 2699, 9, 2699, 0}, {1, 0, 299, 0, 299, 0}};
    for (auto& c : cases) {
        Save::User.SetCurrency(CurrencyType::SuperKey, c.Keys);
        Save::User.SetCurrency(CurrencyType::Diamond, c.Diamonds);
        Save::MarkRecordsChanged();
        Step();
        size_t owned = Save::Equipment.Dictionary.size();
        int draws = GetCounters().GachaNumber;
        AdvanceOneSecond();  // the game would ignore a second payment within one second as a double tap
        if (Pay(BannerDraw::GetPrice(CreateBannerWithoutLuck(), c.Times)))
            EXPECT_EQ(BannerDraw::DrawAndGrantRewards(CreateBannerWithoutLuck(), c.Times).size(), c.Results);
        Step();
        Start();
        EXPECT_EQ(Save::User.Currency[CurrencyType::SuperKey], c.KeysLeft);
        EXPECT_EQ(Save::User.Currency[CurrencyType::Diamond], c.DiamondsLeft);
        EXPECT_EQ(Save::Equipment.Dictionary.size(), owned + c.Results);
        EXPECT_EQ(GetCounters().GachaNumber, draws + int(c.Results));
    }
}

TEST_F(Banner, StoresInTheInventoryThatADrawnPieceIsSpecial) {
    GetCounters().Count = 9;
    GetCounters().LastCountRandomSOpen = Base::RandomSCollection.size() - 1;
    auto piece = std::get<EquipmentDataSuper>(BannerDraw::DrawAndGrantRewards(CreateBannerWithoutLuck(), 1).at(0).Data);
    EXPECT_TRUE(Save::Equipment.FindEquipment(piece.IdInSave)->Super);
    EXPECT_EQ(Save::Equipment.FindEquipment(piece.IdInSave)->Index, piece.Id);
}
