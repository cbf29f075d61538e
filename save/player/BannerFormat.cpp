// How the counters of a hero banner are stored. A banner that the player has never seen is stored as null.
#include "save/player/Banners.h"

Value ToValue(const SBannerSave& banner) {
    Value members;
    if (banner.WasSeen())
        banner.ForEachField([&](const Field& field) { members.SetMember(field.Name, field.GetValue()); });
    return members;
}

bool FromValue(const Value& value, SBannerSave& result) {
    if (!value.AsMap()) return value.IsNull();
    result.ForEachField([&](const Field& field) {
        if (const Value* member = value.FindMember(field.Name)) field.SetValue(*member);
    });
    const bool isOldFormat = !value.FindMember("Draws");  // the first versions did not store `DrawsInEvent`
    if (isOldFormat) result.DrawsInEvent = result.DrawsInRound();
    return true;
}
