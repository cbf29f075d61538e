#include "server/Accounts.h"

#include "engine/base/Utf8.h"
#include "server/AuthProvider.h"
#include "server/Keys.h"

namespace {
constexpr size_t IdBytes = 12, MarkBytes = 12, TokenBytes = 32;
constexpr size_t LongestAddress = 2048, LongestProof = 4096;

// Where the identities of one provider are kept.
struct Identities {
    AuthProvider Provider;
    const char *Column, *FindOwner, *Set;
};
const Identities AllIdentities[] = {
    {AuthProvider::Google, "GoogleId", "SELECT Id FROM accounts WHERE GoogleId = ?",
     "UPDATE accounts SET GoogleId = ? WHERE Id = ?"},
    {AuthProvider::Apple, "AppleId", "SELECT Id FROM accounts WHERE AppleId = ?",
     "UPDATE accounts SET AppleId = ? WHERE Id = ?"},
    {AuthProvider::Facebook, "FacebookId", "SELECT Id FROM accounts WHERE FacebookId = ?",
     "UPDATE accounts SET FacebookId = ? WHERE Id = ?"},
};

const Identities& IdentitiesOf(const ApiCall& call) {
    AuthProvider provider = ToAuthenticationProvider(call.GetRequiredText("ProviderId"));
    for (auto& identities : AllIdentities)
        if (identities.Provider == provider) return identities;
    throw ApiError{HttpStatus::BadRequest};
}

// Others see a player's name and picture, so both are trimmed to what does them no harm.
std::string NameIn(const ApiCall& call, const char* member) {
    return SanitizeUserText(call.GetText(member), Accounts::MaxNameLength);
}
std::string AvatarIn(const ApiCall& call, const char* member) {
    std::string address = call.GetText(member, LongestAddress);
    return address.starts_with("https://") ? address : "";
}

// Empty where there is no such row, or nothing in the cell.
std::string TextOf(const Value& row, const char* column) {
    const Value* cell = row.Find(column);
    return cell && !cell->IsNull() ? cell->ToText() : "";
}
}  // namespace

Accounts::Accounts(Database& database, const ServerSettings& settings)
    : database(database), settings(settings), diskQuota(settings.MaxBytesPerDay, TimeSpan::FromDays(1)) {}

std::string Accounts::GetDevice(const std::string& account, const std::string& token) {
    // Looked up by its hash: the time that takes tells nothing about a token.
    // A host who deletes accounts by other means than this server leaves their devices behind.
    Value row =
        database.QueryFirst("SELECT Device FROM devices JOIN accounts ON Id = Account WHERE Token = ? AND Account = ?",
                            {Keys::Hash(token), account});
    if (row.IsNull()) throw ApiError{HttpStatus::Forbidden};
    return TextOf(row, "Device");
}

bool Accounts::IsBanned(const std::string& account) {
    return !database.QueryFirst("SELECT 1 FROM accounts WHERE Id = ? AND Ban = 1", {account}).IsNull();
}

Value Accounts::SignIn(const ApiCall& call) {
    std::string device = Keys::Hash(call.GetRequiredText("Id"));
    const Value* said = call.Body.Find("SignedOut");
    bool hasSignedOut = said && *said == Value(true);
    std::string account = TextOf(
        database.QueryFirst("SELECT Account FROM devices JOIN accounts ON Id = Account WHERE Device = ?", {device}),
        "Account");
    if (account.empty() || hasSignedOut) account = FindPreviousAccount(device).value_or(account);
    if (account.empty() || (hasSignedOut && IsLinked(account))) account = Create(call, device, account);

    Value answer = ReadColumns(account, {"Name", "Avatar", "Ban"});
    answer.Set("Token", AssignDevice(device, account));
    return answer;
}

Value Accounts::Link(const ApiCall& call) {
    const Identities& identities = IdentitiesOf(call);
    std::string person = call.GetRequiredText("UserId");
    std::string name = NameIn(call, "UserName"), avatar = AvatarIn(call, "UserAvatar");
    bool isTestPerson =
        Keys::AreEqual(call.GetText("IdToken", LongestProof), MakeTestUserToken(identities.Provider, person));
    if (!isTestPerson || !settings.AcceptsTestUsers) throw ApiError{HttpStatus::Unauthorized};

    std::string account = TextOf(database.QueryFirst(identities.FindOwner, {person}), "Id");
    if (account.empty()) {
        bool isTaken = !TextOf(ReadColumns(call.Account, {}), identities.Column).empty();
        account = isTaken ? Create(call, call.Device, call.Account) : call.Account;
        database.Query(identities.Set, {person, account});
        database.Query("UPDATE accounts SET Name = ?, Avatar = ? WHERE Id = ? AND Name = ''", {name, avatar, account});
    }
    if (account != call.Account)
        database.Query("INSERT OR IGNORE INTO homes VALUES (?, ?)", {call.Device, call.Account});
    Value answer = ReadColumns(account, {"UserName", "UserAvatar"});
    answer.Set("Token", AssignDevice(call.Device, account));
    return answer;
}

Value Accounts::Unlink(const ApiCall& call) {
    database.Query(IdentitiesOf(call).Set, {Value(), call.Account});
    return ReadColumns(call.Account, {});
}

Value Accounts::Update(const ApiCall& call) {
    if (call.HasMember("Name"))
        database.Query("UPDATE accounts SET Name = ? WHERE Id = ?", {NameIn(call, "Name"), call.Account});
    if (call.HasMember("Avatar"))
        database.Query("UPDATE accounts SET Avatar = ? WHERE Id = ?", {AvatarIn(call, "Avatar"), call.Account});
    if (call.HasMember("AppVersion"))
        database.Query("UPDATE accounts SET AppVersion = ? WHERE Id = ?", {call.GetText("AppVersion"), call.Account});
    if (call.HasMember("Metadata")) StoreCloudSave(call);
    return ReadColumns(call.Account, {"Name", "Avatar", "Ban", "SaveVersion", "SaveMark", "UpdatedAt"});
}

Value Accounts::ReadAccount(const ApiCall& call) {
    Value answer = ReadColumns(
        call.Account, {"Name", "Avatar", "Ban", "SaveVersion", "SaveMark", "AppVersion", "CreatedAt", "UpdatedAt"});
    Value copy = database.QueryFirst("SELECT Metadata FROM accounts WHERE Id = ?", {call.Account});
    answer.Set("Metadata", TextOf(copy, "Metadata"));
    return answer;
}

Value Accounts::ReadVersion(const ApiCall& call) {
    return ReadColumns(call.Account, {"UserName", "UserAvatar", "Ban", "SaveVersion", "SaveMark"});
}

Value Accounts::Delete(const ApiCall& call) {
    if (IsBanned(call.Account))
        database.Query("INSERT OR IGNORE INTO banned_devices SELECT Device FROM devices WHERE Account = ?",
                       {call.Account});
    database.Query("DELETE FROM accounts WHERE Id = ?", {call.Account});
    return Value::Map();
}

std::optional<std::string> Accounts::FindPreviousAccount(const std::string& device) {
    Value home =
        database.QueryFirst("SELECT Account FROM homes JOIN accounts ON Id = Account WHERE Device = ?", {device});
    database.Query("DELETE FROM homes WHERE Device = ?", {device});
    if (home.IsNull()) return {};
    return TextOf(home, "Account");
}

bool Accounts::IsLinked(const std::string& account) {
    Value ids = ReadColumns(account, {});
    return std::ranges::any_of(AllIdentities,
                               [&](auto& identities) { return !TextOf(ids, identities.Column).empty(); });
}

std::string Accounts::Create(const ApiCall& call, const std::string& device, const std::string& previousAccount) {
    constexpr int64_t AccountBytes = 1024;
    ReserveDiskSpace(call, AccountBytes);
    std::string account = Keys::MakeRandomId(IdBytes);
    bool isBanned = IsBanned(previousAccount) ||
                    !database.QueryFirst("SELECT 1 FROM banned_devices WHERE Device = ?", {device}).IsNull();
    database.Query("INSERT INTO accounts (Id, AppVersion, CreatedAt, UpdatedAt, Ban) VALUES (?1, ?2, ?3, ?3, ?4)",
                   {account, call.GetText("AppVersion"), ToText(call.Now), int(isBanned)});
    return account;
}

void Accounts::StoreCloudSave(const ApiCall& call) {
    std::string copy = call.GetRequiredText("Metadata", MaxCloudSaveSize);
    Value stored = database.QueryFirst(R"(SELECT SaveMark, LENGTH(CAST(Metadata AS BLOB)) AS Bytes
        FROM accounts LEFT JOIN marks ON Account = Id WHERE Id = ?)",
                                       {call.Account});
    std::string mark = TextOf(stored, "SaveMark");
    if (!mark.empty() && call.GetText("Replaces") != mark) throw ApiError{HttpStatus::Conflict};

    int64_t bytes = 0;
    stored.Find("Bytes")->ToInteger(bytes);
    ReserveDiskSpace(call, int64_t(copy.size()) - bytes);
    database.Query("UPDATE accounts SET Metadata = ?, SaveVersion = SaveVersion + 1, UpdatedAt = ? WHERE Id = ?",
                   {copy, ToText(call.Now), call.Account});
    std::string newMark = call.HasMember("SaveMark") ? call.GetRequiredText("SaveMark") : Keys::MakeRandomId(MarkBytes);
    database.Query("REPLACE INTO marks VALUES (?, ?)", {call.Account, newMark});
}

void Accounts::ReserveDiskSpace(const ApiCall& call, int64_t bytes) {
    if (bytes <= 0) return;
    if (!diskQuota.IsAllowed(call.Sender, call.Now, bytes)) throw ApiError{HttpStatus::TooOften};
    diskQuota.Consume(call.Sender, bytes);
}

std::string Accounts::AssignDevice(const std::string& device, const std::string& account) {
    std::string before =
        TextOf(database.QueryFirst("SELECT Account FROM devices WHERE Device = ?", {device}), "Account");
    std::string token = Keys::MakeRandomId(TokenBytes);
    database.Query("REPLACE INTO devices VALUES (?, ?, ?)", {device, account, Keys::Hash(token)});
    bool isLeft = database.QueryFirst("SELECT 1 FROM devices WHERE Account = ?", {before}).IsNull();
    if (isLeft) database.Query("DELETE FROM scores WHERE Account = ?", {before});
    return token;
}

Value Accounts::ReadColumns(const std::string& account, std::initializer_list<const char*> columns) {
    Value row = database.QueryFirst(R"(SELECT GoogleId, AppleId, FacebookId, Name, Avatar, Name AS UserName,
        Avatar AS UserAvatar, Ban, SaveVersion, IFNULL(SaveMark, '') AS SaveMark, AppVersion, CreatedAt, UpdatedAt
        FROM accounts LEFT JOIN marks ON Account = Id WHERE Id = ?)",
                                    {account});
    Value answer;
    answer.Set("Id", account);
    for (auto& identities : AllIdentities) answer.Set(identities.Column, TextOf(row, identities.Column));
    for (const char* member : columns) answer.Set(member, *row.Find(member));
    return answer;
}
