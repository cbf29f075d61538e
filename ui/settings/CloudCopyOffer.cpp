#include "ui/settings/CloudCopyOffer.h"

#include "panels/dialogs/Tell.h"
#include "save/Search.h"
#include "save/storage/DamagedRecords.h"
#include "services/account/Account.h"
#include "services/account/CloudMarks.h"
#include "services/account/Messages.h"
#include "ui/settings/UICloudSaveConflict.h"

namespace {
// It can come up while the game starts or he fights: then the menu asks him later.
std::optional<CloudSave::Stored> found;
std::string account;   // whose copy that is
bool hasCome = false;  // since the game began

const Subscription heldUp = On::UploadHeldUp.Listen([](const CloudSave::Stored& copy) {
    found = copy;
    account = Account::Id();
    hasCome = true;
});

// While part of his profile is lost, he is asked with each start of the game.
Task<> Fetch() {
    if (!co_await Account::Reach()) co_return;
    std::string asking = Account::Id();  // he may leave it meanwhile
    std::optional<CloudSave::Stored> copy = co_await CloudSave::Download();
    if (!copy || std::exchange(hasCome, true)) co_return;
    CloudMarks::ForgetAsked(copy->Mark);
    found = std::move(copy);
    account = asking;
}

class CloudCopyFetcher : public Component {
    void OnStart() override {
        AfterEach<UpdatedUserMetadataMessage>(Owner(), [] {
            if (account == Account::Id()) found.reset();  // he has replaced it
        });
        if (DamagedRecords::HavePlayers() && !hasCome) Fetch();
    }
};
COMPONENT(CloudCopyFetcher)
}  // namespace

// He may have decided in the settings meanwhile. While he is in another account, it waits.
bool CloudCopyOffer::IsDue() {
    if (!found || account != Account::Id()) return false;
    bool isSettled = CloudMarks::HasAsked(found->Mark) ||
                     (!DamagedRecords::HavePlayers() && Holds(CloudMarks::Known(), found->Mark));
    if (isSettled) found.reset();
    return !isSettled;
}

void CloudCopyOffer::Open() {
    UICloudSaveConflict::Offer(std::move(*found));
    found.reset();
}

bool CloudCopyOffer::ComesFirst() {
    if (!Account::HasToChoose()) return false;
    Tell("Choose_First");
    UICloudSaveConflict::Fetch();
    return true;
}
