// Redeems gift codes. Each player can use a code once.
//
// The table `gifted` contains who has used each code. To recognize a player who creates several accounts, it also
// contains the device and the saved game. For the requests that the game repeats, it contains the ID of the request.
// The text before each ID distinguishes them, such as "account 123".
#include "server/GiftCodes.h"

#include "server/Keys.h"
#include "server/ServerDatabase.h"

namespace {
// Executes an INSERT OR IGNORE statement. Returns whether it has added a row. With RETURNING, the statement returns a
// row only in this case.
bool InsertIfMissing(Database& database, const char* insertReturning, const Value::List& values) {
    return HasRow(database, insertReturning, values);
}

// Returns the ID that all repetitions of a request have in common, or an empty string if the request has none.
std::string GetRequestId(const ApiCall& call) {
    const std::string claim = call.GetText("Claim");
    return claim.empty() ? "" : "claim " + Keys::HashSecret(claim);
}
}  // namespace

bool GiftCodes::AddCode(const GiftCode& gift) {
    const Value uses = gift.Uses ? Value(*gift.Uses) : Value();
    const Value expiryTicks = gift.ExpiresAt ? Value(gift.ExpiresAt->Ticks) : Value();
    return InsertIfMissing(database, "INSERT OR IGNORE INTO gifts VALUES (?, ?, ?, ?) RETURNING Code",
                           {gift.Code, gift.Value, uses, expiryTicks});
}

// If a step throws ApiError, the server rolls back the changes of the steps before it.
Value GiftCodes::RedeemCode(const ApiCall& call) {
    const std::string enteredCode = call.GetRequiredText("Id");
    if (!attempts.AreAllowed(call)) throw ApiError{HttpStatus::TooOften};
    const std::optional<std::string> code = FindCode(enteredCode);
    if (!code) {
        attempts.CountFailure(call);  // in memory, so the rollback does not undo it
        throw ApiError{HttpStatus::GiftUnknown};
    }
    const std::string requestId = GetRequestId(call);
    const Value previousResponse = FindPreviousResponse(*code, requestId);
    if (!previousResponse.IsNull()) return previousResponse;

    RecordFirstUseByCaller(call, *code);
    const Value gift = DeductUseAndReadGift(call, *code);
    if (!requestId.empty())
        RecordFirstUse(*code, requestId);  // FindPreviousResponse() finds it if the request is repeated
    return gift;
}

std::optional<std::string> GiftCodes::FindCode(const std::string& enteredCode) {
    const Value row = database.QueryFirst("SELECT Code FROM gifts WHERE Code = ? COLLATE NOCASE", {enteredCode});
    if (row.IsNull()) return std::nullopt;
    return row.FindMember("Code")->ToText();
}

Value GiftCodes::FindPreviousResponse(const std::string& code, const std::string& requestId) {
    return database.QueryFirst(R"(SELECT Code AS Id, Code AS Name, Value FROM gifts
        WHERE Code = ?1 AND EXISTS (SELECT 1 FROM gifted WHERE Code = ?1 AND Who = ?2))",
                               {code, requestId});
}

void GiftCodes::RecordFirstUseByCaller(const ApiCall& call, const std::string& code) {
    RecordFirstUse(code, "account " + call.Account);
    RecordFirstUse(code, "device " + call.Device);
    RecordFirstUse(code, "progress " + call.GetRequiredText("Progress"));
}

void GiftCodes::RecordFirstUse(const std::string& code, const std::string& user) {
    const bool isFirstUse =
        InsertIfMissing(database, "INSERT OR IGNORE INTO gifted VALUES (?, ?) RETURNING Code", {code, user});
    if (!isFirstUse) throw ApiError{HttpStatus::GiftUsed};
}

Value GiftCodes::DeductUseAndReadGift(const ApiCall& call, const std::string& code) {
    const Value gift = database.QueryFirst(R"(UPDATE gifts SET UsesLeft = UsesLeft - 1
        WHERE Code = ? AND (UsesLeft IS NULL OR UsesLeft > 0) AND (ExpiresAt IS NULL OR ExpiresAt > ?)
        RETURNING Code AS Id, Code AS Name, Value)",
                                           {code, call.Now.Ticks});
    if (gift.IsNull()) throw ApiError{HttpStatus::GiftExpired};
    return gift;
}

// Redeems the code and then undoes all changes in the database. So the preview always has the same result as
// RedeemCode(). If RedeemCode() throws, the server rolls back the whole call, which also ends the savepoint.
Value GiftCodes::PreviewCode(const ApiCall& call) {
    database.Query("SAVEPOINT preview");
    Value response = RedeemCode(call);
    database.Query("ROLLBACK TO preview");
    database.Query("RELEASE preview");
    return response;
}
