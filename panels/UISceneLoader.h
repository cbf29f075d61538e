#pragma once
#include "panels/UIView.h"

// Opens panels by name. Panels that are not part of the scene are created at first use and kept until the scene ends.
class UISceneLoader : public Component {
public:
    static constexpr const char* EnergyPopupShopUI = "Prefabs/UIBuyEnergyPopup-Prefab";
    static constexpr const char* OfferBattlePass = "Prefabs/UI/UIOffer_BattlePass";
    static constexpr const char* BUY_TICKET_BOSS_HUNTER_UI = "Prefabs/UIBuyTicketBossHunterPopup-Prefab";
    static constexpr const char* BUY_TICKET_TITAN_HUNTER_UI = "Prefabs/UIBuyTicketTitanPopup-Prefab";
    static constexpr const char* BUY_TICKET_HERO_HUNTER_UI = "Prefabs/UIBuyTicketNewHeroPopup-Prefab";
    static constexpr const char* BUY_TICKET_PIZZA_UI = "Prefabs/UIBuyTicketPizzaPopup-Prefab";

    Object* contentTrans = nullptr;  // parent of the created panels
    FIELDS(contentTrans)

    // Returns the loader of the current scene.
    static UISceneLoader& S();

    // Returns the panel with this class name or template name, and creates it if necessary. Returns nullptr if there is
    // no such panel.
    UIBackableView* FindOrCreatePanel(const std::string& panelName);
    // Shows a panel and passes it to `onShown`. Does nothing if the panel does not exist.
    void LoadUI(const std::string& panelName, std::function<void(UIBackableView&)> onShown = {});

private:
    UIBackableView* TryCreatePanel(const std::string& templateName);
    Routine LoadAndShowPanel(std::string panelName, std::function<void(UIBackableView&)> onShown);

    std::map<std::string, UIBackableView*> views;
};

// Shows a panel of the current scene and passes it to `onShown`. Does nothing if the panel does not exist.
inline void OpenPanel(const std::string& panelName, std::function<void(UIBackableView&)> onShown = {}) {
    UISceneLoader::S().LoadUI(panelName, std::move(onShown));
}

// Template names of panels that are opened by code instead of a menu button.
namespace ViewConfig {
constexpr const char* PizzaEvent = "Prefabs/UIEventBattleFood";
constexpr const char* EventHalloween = "Prefabs/UIEventHalloween";
constexpr const char* BuyTicketHalloween = "Prefabs/UIBuyTicketHalloweenPopup-Prefab";
constexpr const char* OfferBatllePassRovaza = "BattlePass/UIOffer_BattlePassRovaza";
}  // namespace ViewConfig
