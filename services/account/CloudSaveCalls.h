#pragma once
#include "services/account/CloudSaveInfo.h"
#include "services/account/ServerCall.h"

// Server calls about the account's cloud save, which their names call the metadata of the user. Screens use the
// commands in Commands.h instead, because these also update the signed-in account.

// Gets the version of the cloud save.
struct ReadSaveVersionResponse : WebResponse, SaveVersionInfo {};
struct ReadSaveVersionRequest {
    static constexpr ServerCall Call{.Name = "ReadSaveVersionRequest",
                                     .Method = WebRequestMethod::Get,
                                     .Path = "/users/{id}/versions",
                                     .Timeout = 15};
    using Response = ReadSaveVersionResponse;
};

// Downloads the cloud save.
struct ReadUserMetadataResponse : WebResponse, CloudSaveContent {};
struct ReadUserMetadataRequest {
    static constexpr ServerCall Call{
        .Name = "ReadUserMetadataRequest", .Method = WebRequestMethod::Get, .Path = "/users/{id}"};
    using Response = ReadUserMetadataResponse;
};

// Uploads a cloud save.
struct UpdateUserMetadataResponse : WebResponse, CloudSaveInfo {};
struct UpdateUserMetadataRequest {
    static constexpr ServerCall Call{
        .Name = "UpdateUserMetadataRequest", .Method = WebRequestMethod::Put, .Path = "/users/{id}"};
    using Response = UpdateUserMetadataResponse;
    std::string Metadata, AppVersion, RevisionId, ReplacedRevisionId;
    FIELDS(Metadata, AppVersion, StoredAs("SaveMark") = RevisionId, StoredAs("Replaces") = ReplacedRevisionId)
};
