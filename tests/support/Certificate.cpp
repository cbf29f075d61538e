/*
 * Generates a fresh P-256 key for every call and writes it in PEM form behind the certificate.
 */
#include "tests/support/Certificate.h"

#include <openssl/pem.h>

#include <cstdio>

void WriteCertificate(const std::string& path, const char* host) {
    constexpr long Hour = 3600;
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>(host), -1, -1, 0);
    // Issuer and subject are equal, which makes the certificate self-signed.
    X509_set_issuer_name(certificate, name);
    // Starting an hour early tolerates small clock differences.
    X509_gmtime_adj(X509_getm_notBefore(certificate), -Hour);
    X509_gmtime_adj(X509_getm_notAfter(certificate), Hour);
    X509_set_pubkey(certificate, key);
    // The signature covers the fields above, so it must come last.
    X509_sign(certificate, key, EVP_sha256());

    FILE* file = std::fopen(path.c_str(), "w");
    PEM_write_X509(file, certificate);
    PEM_write_PrivateKey(file, key, nullptr, nullptr, 0, nullptr, nullptr);
    std::fclose(file);
    X509_free(certificate);
    EVP_PKEY_free(key);
}
