#pragma once
#include <string>

// Creates a self-signed certificate for the host. Writes the certificate and its private key to the same file.
void WriteCertificate(const std::string& path, const char* host);
