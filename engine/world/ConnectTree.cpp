// Connects the objects of a new tree. Fields that refer to other objects find them by name. Callbacks, such as a
// button's tap, call the action of a parent. In this example, the class UIGems has a field `Text* txtName`, a list
// `btnBuy` and an action `OnBuy`:
//
//     UIGems       UIGems
//       txtName    "Gems"                     # the field with this name refers to the text
//       btnBuy*3   Button click=OnBuy(Small)  # the list contains all three buttons, and a tap calls OnBuy("Small")
#include "engine/world/ConnectTree.h"

#include "engine/world/BindCallback.h"

namespace {
// Sets a field that refers to a single object, or adds the object to a field with a list. Does nothing and returns
// false if the object does not have the type of the field.
bool ConnectField(const Field& field, Object& object) { return field.Type->SetReference(object, field.Address); }

// Fills a list. In the template, `btnBuy*3` creates several objects with the same name, which all belong to the list.
// If they do not have the right type, the list refers to the children of `object`, such as the buttons in a row.
void FillList(const Field& list, Object& object) {
    bool hasFoundSiblings = false;
    for (auto& sibling : object.Parent()->Children())
        if (sibling->Name == object.Name && ConnectField(list, *sibling)) hasFoundSiblings = true;
    if (hasFoundSiblings) return;
    for (auto& child : object.Children()) ConnectField(list, *child);
}

class TreeConnector {
public:
    TreeConnector(Object& root, std::vector<FileError>& errors) : root(root), errors(errors) {}

    // `object` was created from `node`, so their components and children have the same order.
    void Connect(Object& object, const Template::Node& node) {
        for (size_t i = 0; i < node.Components.size(); i++)
            ConnectComponent(*object.Components()[i], node.Components[i]);
        for (size_t i = 0; i < node.Children.size(); i++) Connect(*object.Children()[i], *node.Children[i]);
    }

private:
    void ConnectComponent(Component& component, const ComponentSetup& setup) {
        component.Type().ForEachField(component, [&](const Field& field) {
            const bool isReference = field.Type->SetReference != nullptr;
            const bool isCallback = field.Type->GetCallback != nullptr;
            const Setting* setting = setup.FindSetting(field.Name);
            if (isReference && setting) SetNamedReference(component, field, *setting);
            else if (isReference) SetDefaultReference(component, field);
            else if (isCallback && setting) SetCallback(component, field, *setting);
        });
    }

    // Connects the field with the object that the setting names.
    void SetNamedReference(const Component& component, const Field& field, const Setting& setting) {
        const std::string& objectName = setting.Text;
        Object* object = FindObject(component, objectName);
        if (!object) AddError(setting, "there is no object " + objectName);
        else if (field.Type->IsList) FillList(field, *object);
        else if (!ConnectField(field, *object))
            AddError(setting, objectName + " does not have the type of " + std::string(field.Name));
    }

    // Prefers children of the component's object to other objects of the tree.
    Object* FindObject(const Component& component, const std::string& name) const {
        if (Object* descendant = component.Owner().Find(name)) return descendant;
        return root.Name == name ? &root : root.Find(name);
    }

    // Connects the field with the nearest child that has the same name. Such an object is optional, and an object of
    // another type can have the same name by chance, so there are no errors.
    static void SetDefaultReference(const Component& component, const Field& field) {
        Object* object = component.Owner().Find(field.Name);
        if (object && field.Type->IsList) FillList(field, *object);
        else if (object) ConnectField(field, *object);
    }

    void SetCallback(const Component& component, const Field& field, const Setting& setting) {
        const std::optional<std::string> error = BindCallback(component, field, setting.Text, root);
        if (error) AddError(setting, *error);
    }

    void AddError(const Setting& setting, const std::string& message) {
        errors.push_back(setting.Line->MakeError(message));
    }

    Object& root;
    std::vector<FileError>& errors;
};
}  // namespace

void ConnectTree(Object& root, const Template::Node& rootNode, std::vector<FileError>& errors) {
    TreeConnector(root, errors).Connect(root, rootNode);
}
