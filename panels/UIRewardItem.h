#pragma once
#include "content/Loot.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// The icon of one reward. This one shows a kind that is only an amount: pizzas, pumpkins, medals.
class UIRewardItem : public Component {
public:
    Image *imgIcon = nullptr, *imgFrame = nullptr;
    Text* txtAmount = nullptr;
    Object *objCheck = nullptr, *objLock = nullptr, *objLight = nullptr;  // marks
    FIELDS(imgIcon, imgFrame, txtAmount, objCheck, objLock, objLight)

    // Makes the icon for that kind of reward, from the template UIItems/UIRewardItem<kind>, and shows the reward on it.
    // Nothing for kinds that have none.
    static UIRewardItem* Spawn(const LootData& reward, Object& parent);
    // Shows exactly these rewards there.
    static void ShowAll(const std::vector<LootData>& rewards, Object& parent);

    virtual void Set(const LootData& reward);
    void Gray() { SetGrey(true); }
    void Normal() { SetGrey(false); }
    void ShowCheck(bool on) { objCheck->SetActive(on); }
    void ShowLock(bool on) { objLock->SetActive(on); }
    void ShowLight(bool on) { objLight->SetActive(on); }

protected:
    void OnDisable() override;

private:
    void SetGrey(bool on) { imgIcon->Grey = imgFrame->Grey = on; }
};

struct UIRewardItemCurrency : UIRewardItem {
    void Set(const LootData& reward) override;
};
struct UIRewardItemHero : UIRewardItem {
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
