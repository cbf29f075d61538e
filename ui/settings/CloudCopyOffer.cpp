#include "save/storage/DamagedRecords.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/settings/UICloudSaveConflict.h"

namespace {
// Where part of the profile was lost, the menu offers the cloud copy by itself, once in a run of the game. The offer
// waits until nothing else is open.
class CloudCopyOffer : public Component {
    void OnStart() override {
        static bool hasOffered = false;
        if (!DamagedRecords::Names().empty() && !std::exchange(hasOffered, true)) Fetch();
    }

    static Task<> Fetch() {
        auto fetched = co_await CloudSave::Download();
        if (!fetched) co_return;
        co_await When{[] { return MenuGameScene::S() && MenuGameScene::S()->IsFree(); }};
        bool isDecided = DamagedRecords::Names().empty();  // in the settings
        if (!isDecided) UICloudSaveConflict::Offer(std::move(*fetched));
    }
};
COMPONENT(CloudCopyOffer)
}  // namespace
