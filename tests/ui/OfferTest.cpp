#include <gtest/gtest.h>

#include "content/Content.h"
#include "engine/screen/Screen.h"
#include "engine/world/World.h"
#include "save/DatasaveManager.h"
#include "save/player/Offers.h"
#include "tests/support/Templates.h"
#include "ui/shop/offers/OfferView.h"

TEST(OfferTest, ValueLabelStaysTheSameWhileOfferIsVisible) {
    LoadScreens();
    for (auto& f : LoadContent("assets/tables")) ADD_FAILURE() << f.ToText();
    World::ReplaceScene("test");
    Save::Offer.Open(OfferType::Supreme);
    Object& shop =
        Template::Find("UIShopOffer")->Instantiate(World::GetScene().AddChild("screen").AddComponent<Screen>().Owner());
    Text& valueLabel = *shop.Find("supreme")->GetComponent<OfferView>()->txtXValue;

    std::set<std::string> shownTexts;
    for (int visit = 0; visit < 40; visit++) {
        shop.SetActive(false);
        shop.SetActive(true);
        std::string text = valueLabel.GetShownText();
        On::RecordsChanged.Post();
        EXPECT_EQ(valueLabel.GetShownText(), text);
        shownTexts.insert(text);
    }
    EXPECT_EQ(shownTexts, (std::set<std::string>{"200%", "X2"}));
}
