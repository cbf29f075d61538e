#pragma once
#include "content/Loot.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/world/Tween.h"

// How an icon looks: square, in the round frames of events and passes, as a living figure without a frame, or square
// with its name below. Kinds that lack a look are square.
ENUM(RewardLook, Plain, NewFrame, Animated, Named)

// The icon of one reward. This one shows a kind that is only an amount: pizzas, pumpkins, medals.
class UIRewardItem : public Component {
public:
    Image *imgIcon = nullptr, *imgFrame = nullptr;
    Text* txtAmount = nullptr;
    Text* txtName = nullptr;                                              // only where a picture does not say enough
    Object *objCheck = nullptr, *objLock = nullptr, *objLight = nullptr;  // marks
    bool isNewFrame = false;
    FIELDS(imgIcon, imgFrame, txtAmount, txtName, objCheck, objLock, objLight, isNewFrame)

    // Makes the icon for that kind of reward, from the template UIItems/UIRewardItem<kind>, and shows the reward on it.
    // Nothing for kinds that have none.
    static UIRewardItem* Spawn(const LootData& reward, Object& parent, RewardLook look = RewardLook::Plain);
    // Shows exactly these rewards there.
    static void ShowAll(const std::vector<LootData>& rewards, Object& parent, RewardLook look = RewardLook::Plain);

    // Lets the icons there spring up one after another.
    static void AnimateIcons(Object& parent);

    virtual void Set(const LootData& reward);
    // A currency in its frame, with the bare amount.
    void SetCurrency(const CurrencyData& currency);
    // The same with a text of its own in place of the amount.
    void SetCurrency(const CurrencyData& currency, const std::string& text, Color color);
    // A currency in whatever frame there is.
    void SetIconCurrency(const CurrencyData& currency);
    // Writes an amount in plain digits.
    void SetAmount(int64_t amount) { txtAmount->SetText(std::to_string(amount)); }
    void SetFrame(const std::string& picture) { imgFrame->SetPicture(picture); }
    // Rings like a bell, to be claimed, or stands still again.
    void Motion(bool enabled);
    void Gray() { SetGrey(true); }
    void Normal() { SetGrey(false); }
    void ShowCheck(bool visible) { objCheck->SetActive(visible); }
    void ShowLock(bool visible) { objLock->SetActive(visible); }
    void ShowLight(bool visible) { objLight->SetActive(visible); }

protected:
    void OnDisable() override;

private:
    void SetGrey(bool isGrey) { imgIcon->Grey = imgFrame->Grey = isGrey; }

    Tween ringAnimation, popAnimation;
};

struct UIRewardItemCurrency : UIRewardItem {
    void Set(const LootData& reward) override;
};
// A currency without the "X" before its amount.
struct UIRewardCurrencyReward : UIRewardItem {
    void Set(const LootData& reward) override { SetCurrency(*reward.Currency()); }
};
struct UIRewardItemHero : UIRewardItem {
    bool isSprite = true;  // a picture in a frame; otherwise the living figure
    Object* graphicContent = nullptr;
    FIELDS_AFTER(UIRewardItem, isSprite, graphicContent)

    void Set(const LootData& reward) override;
};
struct UIRewardItemPet : UIRewardItem {
    void Set(const LootData& reward) override;
};
struct UIRewardItemExp : UIRewardItem {
    void Set(const LootData& reward) override;
};
struct UIRewardFragment : UIRewardItem {
    void Set(const LootData& reward) override;
};
class UIRewardItemEquipment : public UIRewardItem {
public:
    Image* imgSeed = nullptr;  // the step within a rarity
    Object *objBorder = nullptr, *objSuper = nullptr;
    FIELDS_AFTER(UIRewardItem, imgSeed, objBorder, objSuper)

    void Set(const LootData& reward) override;
};
