#pragma once
#include "content/Loot.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/world/Tween.h"

// Style of a reward icon. Plain is square. NewFrame has a round frame, for event screens and battle passes. Animated is
// an animated figure without a frame. Named is square, with the name below. Rewards that do not support a style are
// shown as Plain.
ENUM(RewardLook, Plain, NewFrame, Animated, Named)

// The icon of a reward. This base class shows the tokens of events, such as pizzas, pumpkins and medals. Derived
// classes show all other types of rewards.
class UIRewardItem : public Component {
public:
    Image *imgIcon = nullptr, *imgFrame = nullptr;
    Text* txtAmount = nullptr;
    Text* txtName = nullptr;                                              // nullptr if the icon shows no name
    Object *objCheck = nullptr, *objLock = nullptr, *objLight = nullptr;  // check mark, lock and glow
    bool isNewFrame = false;
    FIELDS(imgIcon, imgFrame, txtAmount, txtName, objCheck, objLock, objLight, isNewFrame)

    // Creates an icon for `reward` from the template "UIItems/UIRewardItem" + type. Returns nullptr if this type of
    // reward has no icon.
    static UIRewardItem* Spawn(const LootData& reward, Object& parent, RewardLook look = RewardLook::Plain);
    // Replaces all icons in `parent` with icons for `rewards`.
    static void ReplaceIcons(const std::vector<LootData>& rewards, Object& parent, RewardLook look = RewardLook::Plain);

    static void RemoveIcons(Object& parent);
    // Lets the icons in `parent` pop up one after the other.
    static void AnimateIcons(Object& parent);

    // Shows a reward that matches the class of the icon.
    void Set(const LootData& reward);
    // Shows the icon, the frame and the amount of a currency.
    void ShowCurrency(const CurrencyData& currency);
    void SetCurrency(const CurrencyData& currency) { ShowCurrency(currency); }
    // Shows the icon and the frame of a currency, and `text` instead of the amount.
    void ShowCurrencyWithText(const CurrencyData& currency, const std::string& text, Color color);
    void SetCurrency(const CurrencyData& currency, const std::string& text, Color color) {
        ShowCurrencyWithText(currency, text, color);
    }
    // Like ShowCurrency(), but keeps the frame.
    void ShowCurrencyInCurrentFrame(const CurrencyData& currency);
    void SetIconCurrency(const CurrencyData& currency) { ShowCurrencyInCurrentFrame(currency); }
    // Shows an amount with all its digits.
    void SetAmount(int64_t amount) { txtAmount->SetText(std::to_string(amount)); }
    void SetFrame(const std::string& picture) { imgFrame->SetPicture(picture); }
    // Starts or stops a swinging animation. It shows that the player can claim the reward.
    void SetSwinging(bool isSwinging);
    void Motion(bool isSwinging) { SetSwinging(isSwinging); }
    void Gray() { SetGrey(true); }
    void Normal() { SetGrey(false); }
    void ShowCheck(bool isCheckVisible) { objCheck->SetActive(isCheckVisible); }
    void ShowLock(bool isLockVisible) { objLock->SetActive(isLockVisible); }
    void ShowLight(bool isGlowVisible) { objLight->SetActive(isGlowVisible); }

protected:
    // Shows the icon and the frame of a currency, and this text below.
    void ShowCurrencyPicture(CurrencyType type, const std::string& amountText);
    // Shows what is special about this type of reward. Called by Set(), which has cleared the previous amount.
    virtual void ShowReward(const LootData& reward);
    bool HasRoundFrame() const { return isNewFrame; }
    void SetGrey(bool isGrey) { imgIcon->Grey = imgFrame->Grey = isGrey; }
    void OnDisable() override;

private:
    void StartSwinging();

    Tween swinging, popAnimation;
};

class UIRewardItemCurrency : public UIRewardItem {
    void ShowReward(const LootData& reward) override;
};
// Shows a currency amount as a plain number, such as "50". UIRewardItemCurrency shows "X50" instead.
class UIRewardCurrencyReward : public UIRewardItem {
    void ShowReward(const LootData& reward) override;
};
class UIRewardItemHero : public UIRewardItem {
public:
    bool isSprite = true;  // true = picture in a frame, false = animated figure
    Object* graphicContent = nullptr;
    FIELDS_AFTER(UIRewardItem, isSprite, graphicContent)

private:
    bool ShowsPicture() const { return isSprite; }
    void ShowReward(const LootData& reward) override;
};
class UIRewardItemPet : public UIRewardItem {
    void ShowReward(const LootData& reward) override;
};
class UIRewardItemExp : public UIRewardItem {
    void ShowReward(const LootData& reward) override;
};
class UIRewardFragment : public UIRewardItem {
    void ShowReward(const LootData& reward) override;
};
class UIRewardItemEquipment : public UIRewardItem {
public:
    Image* imgSeed = nullptr;
    Object* objBorder = nullptr;
    Object* objSuper = nullptr;
    FIELDS_AFTER(UIRewardItem, imgSeed, objBorder, objSuper)

private:
    // The number of a step within a rarity, such as the 1 of Epic1.
    Image& GetStepNumber() const { return *imgSeed; }
    // The mark of equipment that is only on the hero banner.
    Object& GetBannerMark() const { return *objSuper; }
    void ShowReward(const LootData& reward) override;
    void ShowRarity(RarityEquipment rarity);
};
