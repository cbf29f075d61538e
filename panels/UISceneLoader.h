#pragma once
#include "panels/UIView.h"

// Opens panels by name. Those that are not in the scene from the start are made when they are first asked for, then
// kept as long as it lasts.
class UISceneLoader : public Component {
public:
    static constexpr const char* EnergyPopupShopUI = "Prefabs/UIBuyEnergyPopup-Prefab";
    static constexpr const char* OfferBattlePass = "Prefabs/UI/UIOffer_BattlePass";
    static constexpr const char* BUY_TICKET_BOSS_HUNTER_UI = "Prefabs/UIBuyTicketBossHunterPopup-Prefab";
    static constexpr const char* BUY_TICKET_TITAN_HUNTER_UI = "Prefabs/UIBuyTicketTitanPopup-Prefab";
    static constexpr const char* BUY_TICKET_HERO_HUNTER_UI = "Prefabs/UIBuyTicketNewHeroPopup-Prefab";
    static constexpr const char* BUY_TICKET_PIZZA_UI = "Prefabs/UIBuyTicketPizzaPopup-Prefab";

    Object* contentTrans = nullptr;  // where they hang
    FIELDS(contentTrans)

    // That of the current scene.
    static UISceneLoader& S();

    // The scene's own panel of that class, or the one of that template; nothing if there is neither.
    UIBackableView* Find(const std::string& path);
    // Shows a panel, on first use a step later, and hands it to the callback. Nothing happens if there is none of that
    // name.
    void LoadUI(const std::string& path, std::function<void(UIBackableView&)> callback = {});

private:
    UIBackableView* Create(const std::string& path);
    Routine LoadAndShow(std::string path, std::function<void(UIBackableView&)> callback);

    std::map<std::string, UIBackableView*> views;
};

// More of these names. What a button of the menu opens is named in that button's template alone.
namespace ViewConfig {
constexpr const char* PizzaEvent = "Prefabs/UIEventBattleFood";
constexpr const char* EventHalloween = "Prefabs/UIEventHalloween";
constexpr const char* BuyTicketHalloween = "Prefabs/UIBuyTicketHalloweenPopup-Prefab";
constexpr const char* OfferBatllePassRovaza = "BattlePass/UIOffer_BattlePassRovaza";
}  // namespace ViewConfig
