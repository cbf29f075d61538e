#include <gtest/gtest.h>

#include "content/Content.h"
#include "engine/screen/Screen.h"
#include "engine/world/World.h"
#include "save/DatasaveManager.h"
#include "save/player/Offers.h"
#include "tests/support/Templates.h"
#include "ui/shop/offers/OfferView.h"

TEST(OfferTest, AnOfferPraisesItselfInOneWayForAsLongAsItIsSeen) {
    LoadScreens();
    for (auto& f : LoadContent("assets/tables")) ADD_FAILURE() << f.ToText();
    World::ReplaceScene("test");
    Save::Offer.Open(OfferType::Supreme);
    Object& shop =
        Template::Find("UIShopOffer")->Instantiate(World::GetScene().AddChild("screen").Add<Screen>().Owner());
    Text& praise = *shop.Find("supreme")->Get<OfferView>()->txtXValue;

    std::set<std::string> seen;
    for (int visit = 0; visit < 40; visit++) {
        shop.SetActive(false);
        shop.SetActive(true);
        std::string before = praise.GetShownText();
        On::RecordsChanged.Post();
        EXPECT_EQ(praise.GetShownText(), before);
        seen.insert(before);
    }
    EXPECT_EQ(seen, (std::set<std::string>{"200%", "X2"}));
}
