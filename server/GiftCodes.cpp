#include "server/GiftCodes.h"

#include "server/Keys.h"

GiftCodes::GiftCodes(Database& database, const ServerSettings& settings)
    : database(database),
      accountLimit(settings.MaxFailedCodesPerHour, TimeSpan::FromHours(1)),
      newAccountLimit(10 * settings.MaxFailedCodesPerHour, TimeSpan::FromHours(1)),
      addressLimit(100 * settings.MaxFailedCodesPerHour, TimeSpan::FromHours(1)) {}

bool GiftCodes::AddCode(const GiftCode& gift) {
    Value uses = gift.Uses ? Value(*gift.Uses) : Value();
    Value expiry = gift.ExpiresAt ? Value(gift.ExpiresAt->Ticks) : Value();
    Value added = database.QueryFirst("INSERT OR IGNORE INTO gifts VALUES (?, ?, ?, ?) RETURNING Code",
                                      {gift.Code, gift.Value, uses, expiry});
    return !added.IsNull();
}

// Whether the caller may try a code. Limits the wrong codes of each account and of each address, because players can
// create any number of accounts.
bool GiftCodes::CanTryCode(const ApiCall& call) {
    return accountLimit.IsAllowed(call.Account, call.Now) && addressLimit.IsAllowed(call.Sender, call.Now) &&
           (!IsNewAccount(call) || newAccountLimit.IsAllowed(call.Sender, call.Now));
}

void GiftCodes::CountFailedAttempt(const ApiCall& call) {
    accountLimit.Consume(call.Account);
    addressLimit.Consume(call.Sender);
    if (IsNewAccount(call)) newAccountLimit.Consume(call.Sender);
}

bool GiftCodes::IsNewAccount(const ApiCall& call) {
    Value isOld = database.QueryFirst("SELECT 1 FROM accounts WHERE Id = ? AND CreatedAt <= ?",
                                      {call.Account, ToText(call.Now.AddDays(-1))});
    return isOld.IsNull();
}

bool GiftCodes::MarkCodeAsUsed(const std::string& code, const std::string& userId) {
    return !database.QueryFirst("INSERT OR IGNORE INTO gifted VALUES (?, ?) RETURNING Code", {code, userId}).IsNull();
}

Value GiftCodes::RedeemCode(const ApiCall& call) {
    std::string enteredCode = call.GetRequiredText("Id");
    if (!CanTryCode(call)) throw ApiError{HttpStatus::TooOften};
    Value existing = database.QueryFirst("SELECT Code FROM gifts WHERE Code = ?", {enteredCode});
    if (existing.IsNull()) {
        CountFailedAttempt(call);
        throw ApiError{HttpStatus::GiftUnknown};
    }
    std::string code = existing.FindMember("Code")->ToText();  // the code in its original spelling
    std::string claim = "claim " + Keys::HashSecret(call.GetText("Claim"));
    Value previousResponse = database.QueryFirst(R"(SELECT Code AS Id, Code AS Name, Value FROM gifts
        WHERE Code = ?1 AND EXISTS (SELECT 1 FROM gifted WHERE Code = ?1 AND Who = ?2))",
                                                 {code, claim});
    if (!previousResponse.IsNull()) return previousResponse;

    bool isFirstUse = MarkCodeAsUsed(code, "account " + call.Account) &&
                      MarkCodeAsUsed(code, "device " + call.Device) &&
                      MarkCodeAsUsed(code, "progress " + call.GetRequiredText("Progress"));
    if (!isFirstUse) throw ApiError{HttpStatus::GiftUsed};

    Value gift = database.QueryFirst(R"(UPDATE gifts SET UsesLeft = UsesLeft - 1
        WHERE Code = ? AND (UsesLeft IS NULL OR UsesLeft > 0) AND (ExpiresAt IS NULL OR ExpiresAt > ?)
        RETURNING Code AS Id, Code AS Name, Value)",
                                     {code, call.Now.Ticks});
    if (gift.IsNull()) throw ApiError{HttpStatus::GiftExpired};
    if (!call.GetText("Claim").empty()) MarkCodeAsUsed(code, claim);
    return gift;
}

Value GiftCodes::PreviewCode(const ApiCall& call) {
    database.Query("SAVEPOINT preview");
    Value response = RedeemCode(call);
    database.Query("ROLLBACK TO preview");
    return response;
}
