/*
 * Turns form fields into the headers and body of a POST request. A single field with a file name
 * makes the whole form multipart; otherwise, the fields are joined into one percent-encoded line.
 * Multipart values are copied unchanged, so the separator between them is chosen from the fields
 * before the body is built.
 */
#include "engine/device/Form.h"

#include <algorithm>

namespace {
std::string EncodeAsUrl(const std::vector<FormField>& fields) {
    std::string line;
    for (auto& field : fields)
        line += (line.empty() ? "" : "&") + PercentEncode(field.Name) + "=" + PercentEncode(field.Value);
    return line;
}

// Returns a separator that does not occur in the value of any field.
std::string FindBoundary(const std::vector<FormField>& fields) {
    // With a value such as "a part-b", both "part" and "part-" occur, so the result is "part--".
    // The loop ends at the latest when the boundary is longer than every value.
    std::string boundary = "part";
    auto occursIn = [&](const FormField& field) { return field.Value.find(boundary) != std::string::npos; };
    while (std::ranges::any_of(fields, occursIn)) boundary += '-';
    return boundary;
}

// Returns a quoted name for a part's header, with quotes and control characters replaced.
std::string Quote(std::string name) {
    for (char& letter : name)
        if (letter == '"' || std::iscntrl(static_cast<unsigned char>(letter))) letter = '_';
    return '"' + name + '"';
}

bool IsFile(const FormField& field) { return !field.FileName.empty(); }

// Returns the headers and the value of a field for a multipart request.
std::string EncodeAsPart(const FormField& field) {
    std::string headers = "Content-Disposition: form-data; name=" + Quote(field.Name);
    if (IsFile(field)) headers += "; filename=" + Quote(field.FileName) + "\r\nContent-Type: application/octet-stream";
    return headers + "\r\n\r\n" + field.Value + "\r\n";
}

std::string EncodeAsParts(const std::vector<FormField>& fields, const std::string& boundary) {
    std::string body;
    // Two hyphens introduce each boundary, and two more behind the last one mark the end of the
    // body.
    for (const FormField& field : fields) body += "--" + boundary + "\r\n" + EncodeAsPart(field);
    return body + "--" + boundary + "--\r\n";
}
}  // namespace

HttpRequest MakeFormRequest(const std::string& url, const std::vector<FormField>& fields) {
    HttpRequest request{.Url = url, .Method = "POST"};
    if (std::ranges::any_of(fields, IsFile)) {
        const std::string boundary = FindBoundary(fields);
        request.Headers["Content-Type"] = "multipart/form-data; boundary=" + boundary;
        request.Body = EncodeAsParts(fields, boundary);
    } else {
        request.Headers["Content-Type"] = "application/x-www-form-urlencoded";
        request.Body = EncodeAsUrl(fields);
    }
    return request;
}

std::string PercentEncode(const std::string& text) {
    constexpr char Digits[] = "0123456789ABCDEF";
    std::string encoded;
    for (unsigned char letter : text) {
        // Works on bytes, not characters: a space becomes "%20", and the two UTF-8 bytes of "é"
        // become "%C3%A9". For 0xC3 = 195, the digits are 195 / 16 = 12 and 195 % 16 = 3.
        if (std::isalnum(letter) || letter == '-' || letter == '_') encoded += char(letter);
        else encoded += {'%', Digits[letter / 16], Digits[letter % 16]};
    }
    return encoded;
}
