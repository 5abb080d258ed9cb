/*
 * Makes a key pair and a certificate that vouches for itself, both in memory, and leaves them as
 * PEM text. The OpenSSL objects live in owning pointers for the length of the constructor; the two
 * strings are what remains.
 */
#include "engine/system/Certificate.h"

#include <arpa/inet.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <memory>

namespace engine {

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

// The BIO keeps the buffer, so the text is copied out while it still exists.
static std::string TextOf(BIO* memory) {
    char* text = nullptr;
    const long length = BIO_get_mem_data(memory, &text);
    return {text, static_cast<size_t>(length)};
}

Certificate::Certificate(const std::string& host, int days) {
    const Owned<EVP_PKEY> pair(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const Owned<X509> made(X509_new(), X509_free);
    X509_set_version(made.get(), X509_VERSION_3);
    ASN1_INTEGER_set(X509_get_serialNumber(made.get()), 1);
    X509_gmtime_adj(X509_getm_notBefore(made.get()), -24 * 3600);  // clocks differ
    X509_time_adj_ex(X509_getm_notAfter(made.get()), days, 0, nullptr);
    X509_set_pubkey(made.get(), pair.get());
    X509_NAME* name = X509_get_subject_name(made.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_UTF8, reinterpret_cast<const uint8_t*>(host.c_str()), -1, -1, 0);
    X509_set_issuer_name(made.get(), name);
    in_addr address;
    // Clients look for an address among the IP entries and for a name among the DNS entries, so
    // the kind has to match.
    const bool isAddress = inet_pton(AF_INET, host.c_str(), &address) == 1;
    const Owned<X509_EXTENSION> names(
        X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, ((isAddress ? "IP:" : "DNS:") + host).c_str()),
        X509_EXTENSION_free);
    X509_add_ext(made.get(), names.get(), -1);
    // Signed last, because the signature covers the fields set above.
    X509_sign(made.get(), pair.get(), EVP_sha256());

    const Owned<BIO> certificate(BIO_new(BIO_s_mem()), BIO_free_all), secret(BIO_new(BIO_s_mem()), BIO_free_all);
    PEM_write_bio_X509(certificate.get(), made.get());
    PEM_write_bio_PrivateKey(secret.get(), pair.get(), nullptr, nullptr, 0, nullptr, nullptr);
    text = TextOf(certificate.get());
    key = TextOf(secret.get());
}

}  // namespace engine
