#pragma once
#include "services/account/Gift.h"
#include "services/account/GiftCalls.h"

// The steps of redeeming a gift code that change the saved data. A claim ID makes sure that a lost response or a crash
// cannot lose the gift: with the same ID, the player can repeat the request.
namespace GiftCodeClaim {
// Returns the translation key of a text that explains why the player should not redeem the code now. Returns nullptr if
// there is no such reason.
const char* FindReasonNotToRedeem(const Gift& gift);
// Returns the request to redeem a code. The claim ID is empty unless an earlier attempt has created it.
ReceiveGiftCodeRequest CreateRequest(const std::string& code);
// Creates the claim ID of the request if necessary, and saves it on this device. Returns false if it cannot be saved,
// for example because the disk is full.
bool TryToSaveClaimId(ReceiveGiftCodeRequest& request);
// Grants the gift and deletes the claim ID in the same transaction.
void GrantGift(const Gift& gift, const ReceiveGiftCodeRequest& request);
}  // namespace GiftCodeClaim
