// The panel with the available languages.
#include "content/Settings.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

namespace {
class UILanguageItem : public Component {
public:
    Object* mark = nullptr;  // marks the current language
    Text* txtLanguage = nullptr;
    FIELDS(mark, txtLanguage)
    ACTIONS(OnClick_ChangeLanguage)

    void SetView(const LanguageEntity& row) {
        // Kept because a tap needs the name as the identifier, while the row displays
        // row.Language.
        language = row.name;
        txtLanguage->SetText(row.Language);
        // Set only while the row is filled. A tap closes the panel, and the next Show() moves the
        // mark.
        mark->SetActive(Language::GetCurrent() == language);
    }
    void OnClick_ChangeLanguage() {
        Language::SetAndSave(language);
        // The row has no pointer to its panel, so it must be placed somewhere below a
        // UIBackableView.
        Owner().FindComponentInParents<UIBackableView>()->Hide();
    }

private:
    std::string language;
};
COMPONENT(UILanguageItem);

class UILanguage : public UIBackableView {
public:
    Object* itemRoot = nullptr;
    const Template* languageItemPrefab = nullptr;
    FIELDS_AFTER(UIBackableView, itemRoot, languageItemPrefab)

    void Show() override {
        // Filled on each opening, before the panel appears, so that the mark matches the current
        // language.
        FillRows(*itemRoot, *languageItemPrefab, Base::Language,
                 [](UILanguageItem& item, const LanguageEntity& language) { item.SetView(language); });
        UIBackableView::Show();
    }
};
COMPONENT(UILanguage, UIBackableView);
}  // namespace
