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
class TreeConnector {
public:
    TreeConnector(Object& root, std::vector<FileError>& errors) : root(root), errors(errors) {}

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

    void SetCallback(const Component& component, const Field& field, const Setting& setting) {
        const std::optional<std::string> error = BindCallback(component, field, setting.Text, root);
        if (error) AddError(setting, *error);
    }

    // Sets the field to the object whose name is the value of the setting. Prefers children of the component's object
    // to other objects of the tree.
    void SetNamedReference(const Component& component, const Field& field, const Setting& setting) {
        const std::string& objectName = setting.Text;
        Object* object = component.Owner().Find(objectName);
        if (!object) object = root.Name == objectName ? &root : root.Find(objectName);
        if (!object) {
            AddError(setting, "there is no object " + objectName);
            return;
        }
        const bool hasFittingType = AssignReference(field, *object);
        if (!hasFittingType) AddError(setting, objectName + " does not have the type of " + std::string(field.Name));
    }

    // Sets the field to the child or other descendant that has the same name as the field. Changes nothing if there is
    // no such object.
    void SetDefaultReference(const Component& component, const Field& field) {
        if (Object* descendant = component.Owner().Find(field.Name)) AssignReference(field, *descendant);
    }

    // Returns false if the object does not have the type of the field. Lists accept all objects. SetReference() sets a
    // single reference, and appends to a list of references.
    static bool AssignReference(const Field& field, Object& object) {
        if (!field.Type->IsList) return field.Type->SetReference(object, field.Address);
        AssignReferenceList(field, object);
        return true;
    }

    // A list refers either to several objects with the same name, such as `btnBuy*3`, or to all children of a single
    // object, such as a row of buttons. So this function first tries `firstSibling` and its siblings with the same
    // name. If none of them has the right type, it uses the children of `firstSibling`.
    static void AssignReferenceList(const Field& field, Object& firstSibling) {
        bool hasFoundReference = false;
        for (auto& sibling : firstSibling.Parent()->Children()) {
            const bool hasSameName = sibling->Name == firstSibling.Name;
            if (hasSameName && field.Type->SetReference(*sibling, field.Address)) hasFoundReference = true;
        }
        if (hasFoundReference) return;
        for (auto& child : firstSibling.Children()) field.Type->SetReference(*child, field.Address);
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
