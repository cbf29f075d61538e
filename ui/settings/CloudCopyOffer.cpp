#include "save/storage/DamagedRecords.h"
#include "ui/settings/UICloudSaveConflict.h"

namespace {
// Where part of the profile was lost, the menu offers the cloud copy by itself, once in a run of the game.
class CloudCopyOffer : public Component {
    void OnStart() override {
        static bool hasOffered = false;
        if (!DamagedRecords::Names().empty() && !std::exchange(hasOffered, true)) Fetch();
    }

    static Task<> Fetch() {
        if (auto fetched = co_await CloudSave::Download()) UICloudSaveConflict::Offer(std::move(*fetched));
    }
};
COMPONENT(CloudCopyOffer)
}  // namespace
