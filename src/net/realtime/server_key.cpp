/*
 * Wraps OpenSSL for Ed25519 keys and signatures and for self-signed certificates. Keys are kept as
 * plain arrays of 32 bytes and become OpenSSL handles only for the length of a call. Signing and
 * making keys or certificates pass their results through Require, while Parse and Verify tell of a
 * bad key or signature by what they return.
 */
#include "net/realtime/server_key.h"

#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>

#include "foundation/digest.h"
#include "net/realtime/openssl_handle.h"

namespace Tavro::Framework {

namespace {

// Takes both cases; -1 marks any other character, and Parse relies on its being negative.
int HexDigit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    return -1;
}

KeyHandle SigningHandle(const std::array<uint8_t, 32>& secret) {
    KeyHandle key(EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, secret.data(), secret.size()));
    Require(key != nullptr);
    return key;
}

using BioHandle = std::unique_ptr<BIO, OpensslDeleter<BIO_free_all>>;

std::string TextOf(const BioHandle& memory) {
    // The data belongs to the BIO and has no terminating zero, so it is copied by its length.
    char* data = nullptr;
    const long size = BIO_get_mem_data(memory.get(), &data);
    return std::string(data, static_cast<size_t>(size));
}

}  // namespace

std::optional<ServerPublicKey> ServerPublicKey::Parse(std::string_view hex) {
    ServerPublicKey key;
    // Exactly 64 digits, without prefix or spaces; this also keeps the indices below in range.
    if (hex.size() != 2 * key.Bytes.size()) return std::nullopt;
    for (size_t i = 0; i < key.Bytes.size(); ++i) {
        const int high = HexDigit(hex[2 * i]), low = HexDigit(hex[2 * i + 1]);
        if (high < 0 || low < 0) return std::nullopt;
        // For "a3", high is 10 and low is 3, which gives 160 + 3 = 163.
        key.Bytes[i] = static_cast<uint8_t>(high << 4 | low);
    }
    return key;
}

std::string ServerPublicKey::ToString() const { return Foundation::Hex(Bytes); }

bool ServerPublicKey::Verify(std::span<const uint8_t> message, std::span<const uint8_t, 64> signature) const {
    // For a key of zeros anybody can make signatures that OpenSSL accepts, without a secret.
    if (Bytes == ServerPublicKey().Bytes) return false;
    const KeyHandle key(EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, Bytes.data(), Bytes.size()));
    const DigestContext context(EVP_MD_CTX_new());
    // Ed25519 does its own hashing, hence no digest and the whole message in one call. Only 1
    // means a match; a wrong signature and an OpenSSL error both end as false.
    return key && context && EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(context.get(), signature.data(), signature.size(), message.data(), message.size()) == 1;
}

ServerSigningKey::ServerSigningKey() { Require(RAND_bytes(_secret.data(), static_cast<int>(_secret.size())) == 1); }

ServerPublicKey ServerSigningKey::PublicKey() const {
    ServerPublicKey key;
    // Tells OpenSSL the room there is, and receives the length written.
    size_t size = key.Bytes.size();
    Require(EVP_PKEY_get_raw_public_key(SigningHandle(_secret).get(), key.Bytes.data(), &size) == 1);
    return key;
}

std::array<uint8_t, 64> ServerSigningKey::Sign(std::span<const uint8_t> message) const {
    std::array<uint8_t, 64> signature;
    size_t size = signature.size();
    const KeyHandle key = SigningHandle(_secret);
    const DigestContext context(EVP_MD_CTX_new());
    Require(context && EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
            EVP_DigestSign(context.get(), signature.data(), &size, message.data(), message.size()) == 1);
    return signature;
}

SelfSignedCertificate SelfSignedCertificate::Make(std::string_view host) {
    const KeyHandle key(EVP_EC_gen("P-256"));
    const std::unique_ptr<X509, OpensslDeleter<X509_free>> certificate(X509_new());
    Require(key && certificate);

    uint64_t serial = 0;
    Require(RAND_bytes(reinterpret_cast<unsigned char*>(&serial), sizeof(serial)) == 1);
    constexpr long day = 24 * 60 * 60;
    X509_set_version(certificate.get(), X509_VERSION_3);
    // The shift keeps the serial below 2^63, so it fits eight bytes as a positive signed number.
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(certificate.get()), serial >> 1);
    // Valid since yesterday, so that a peer whose clock is somewhat behind accepts it too.
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -day);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 365 * day);
    X509_set_pubkey(certificate.get(), key.get());

    const std::string name(host);
    X509_NAME* subject = X509_get_subject_name(certificate.get());
    Require(X509_NAME_add_entry_by_txt(subject, "CN", MBSTRING_UTF8,
                                       reinterpret_cast<const unsigned char*>(name.data()),
                                       static_cast<int>(name.size()), -1, 0) == 1);
    // Issuer and subject are the same in a self-signed certificate. The name is copied, so it has
    // to be complete by now.
    X509_set_issuer_name(certificate.get(), subject);

    const bool isAddress = name.find_first_not_of("0123456789.:") == std::string::npos;
    const std::string alternative = (isAddress ? "IP:" : "DNS:") + name;
    const std::unique_ptr<X509_EXTENSION, OpensslDeleter<X509_EXTENSION_free>> names(
        X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, alternative.c_str()));
    // Signing comes last because the signature covers all the fields before it. It returns the
    // signature's size, not 1, hence the different comparison.
    Require(names && X509_add_ext(certificate.get(), names.get(), -1) == 1 &&
            X509_sign(certificate.get(), key.get(), EVP_sha256()) > 0);

    const BioHandle certificateText(BIO_new(BIO_s_mem())), keyText(BIO_new(BIO_s_mem()));
    // No cipher is given, so the private key's PEM is unencrypted and loads without a passphrase.
    Require(PEM_write_bio_X509(certificateText.get(), certificate.get()) == 1 &&
            PEM_write_bio_PrivateKey(keyText.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr) == 1);
    return {TextOf(certificateText), TextOf(keyText)};
}

}  // namespace Tavro::Framework
