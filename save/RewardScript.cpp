// Commands and conditions of test scripts for rewards and prices.
#include "content/events/NewHero.h"
#include "engine/script/Script.h"
#include "save/Loot.h"
#include "save/player/User.h"

namespace {
// Both commands read a text, parse it and throw a ScriptError if that fails, so an unreadable
// reward or price changes no record. The condition only reads: it searches the shop table and
// returns its answer together with the rewards it found. The constants tie each handler to its
// syntax in scripts.
void GiveReward(ScriptWords& words) {
    const std::string text = words.ReadNextText();
    LootData reward;
    if (!FromText(text, reward)) throw ScriptError{text + " is not a reward"};
    Utils::Loot({reward});
}
const ScriptCommand give("give REWARD", "grants a reward, for example: give Equipment;Epic;20", GiveReward,
                         ScriptCommand::NeedsRecords);

void SpendCurrency(ScriptWords& words) {
    const std::string text = words.ReadNextText();
    CurrencyData price;
    if (!FromText(text, price)) throw ScriptError{text + " is not a price"};
    // Must come before the subtraction, so that a price the player cannot pay leaves the balance
    // unchanged.
    if (!Save::User.HasCurrency(price)) throw ScriptError{"the player cannot pay that price"};
    Save::User.SubtractCurrency(price);
    Save::MarkRecordsChanged();
}
const ScriptCommand spend("spend PRICE", "deducts a price, for example: spend Currency;Coin;300", SpendCurrency,
                          ScriptCommand::NeedsRecords);

ScriptResult SearchMedalShop(ScriptWords& words) {
    const std::string expectedReward = words.ReadNextText();
    bool isSold = false;
    std::string soldRewards;
    for (const ShopItemEntity& item : Base::NewHeroModeShop) {
        // Compares texts, so the script must write the reward exactly as ToText() does. Any other
        // spelling counts as not sold, without an error.
        const std::string reward = ToText(item.Reward);
        if (reward == expectedReward) isSold = true;
        soldRewards += " " + reward;
    }
    return {.IsTrue = isSold, .Actual = soldRewards};
}
const ScriptCondition medalShop("medal shop REWARD", "whether the medal shop of the new-hero event sells the reward",
                                SearchMedalShop);
}  // namespace
