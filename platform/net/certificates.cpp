/*
 * Provides a local TLS server with a certificate and a small authority that signed it. in() keeps
 * the three files of a folder as long as areGood() accepts them as a set, and otherwise has make()
 * replace all three. Both certificates come from makeCertificate(), first the authority with its
 * own signature, then the server's with the authority as issuer.
 */
#include "platform/net/certificates.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include "platform/files/files.h"

namespace platform {
namespace {

constexpr long kDay = 24 * 60 * 60;

// Turns an OpenSSL release function into a deleter type, so that the pointers below free their
// objects on every way out.
template <auto free>
struct Free {
  template <class T>
  void operator()(T* object) const {
    free(object);
  }
};
using Key = std::unique_ptr<EVP_PKEY, Free<EVP_PKEY_free>>;
using Certificate = std::unique_ptr<X509, Free<X509_free>>;
using Text = std::unique_ptr<BIO, Free<BIO_free_all>>;

bool addExtension(X509* certificate, X509* issuer, int kind, const char* value) {
  X509V3_CTX context;
  // Values such as "hash" and "keyid" are worked out from the certificates in this context.
  X509V3_set_ctx(&context, issuer, certificate, nullptr, nullptr, 0);
  std::unique_ptr<X509_EXTENSION, Free<X509_EXTENSION_free>> extension(
      X509V3_EXT_conf_nid(nullptr, &context, kind, value));
  // The certificate takes a copy, so the extension is still freed here.
  return extension && X509_add_ext(certificate, extension.get(), -1) == 1;
}

// Without an issuer it vouches for itself.
Certificate makeCertificate(std::time_t now, const char* name, EVP_PKEY* key, X509* issuer,
                            EVP_PKEY* issuerKey,
                            std::initializer_list<std::pair<int, const char*>> extensions) {
  Certificate certificate(X509_new());
  X509* made = certificate.get();
  // Extensions need version 3.
  X509_set_version(made, X509_VERSION_3);
  std::unique_ptr<BIGNUM, Free<BN_free>> serial(BN_new());
  // At most 127 bits keep the number positive and within 16 bytes. Being random, it differs from
  // that of an earlier certificate by the same issuer name.
  BN_rand(serial.get(), 127, BN_RAND_TOP_ANY, BN_RAND_BOTTOM_ANY);
  BN_to_ASN1_INTEGER(serial.get(), X509_get_serialNumber(made));
  // Begins a day early, so that a clock set back a little doesn't make it invalid.
  X509_time_adj_ex(X509_getm_notBefore(made), -1, 0, &now);
  X509_time_adj_ex(X509_getm_notAfter(made), 365, 0, &now);
  X509_NAME_add_entry_by_txt(X509_get_subject_name(made), "CN", MBSTRING_UTF8,
                             reinterpret_cast<const unsigned char*>(name), -1, -1, 0);
  // The subject has to be set by now, since a certificate without an issuer copies its own.
  X509_set_issuer_name(made, X509_get_subject_name(issuer ? issuer : made));
  // Must come before the extensions, because the key identifier is a hash of this key.
  X509_set_pubkey(made, key);
  for (auto& [kind, value] : extensions)
    if (!addExtension(made, issuer ? issuer : made, kind, value)) return nullptr;
  // Signed last, as the signature covers all that was set above.
  return X509_sign(made, issuerKey, EVP_sha256()) > 0 ? std::move(certificate) : nullptr;
}

std::string textOf(const Text& text) {
  char* bytes = nullptr;
  // The bytes still belong to the BIO, hence the copy.
  long size = BIO_get_mem_data(text.get(), &bytes);
  return std::string(bytes, static_cast<std::size_t>(size));
}
std::string pem(X509* certificate) {
  Text text(BIO_new(BIO_s_mem()));
  PEM_write_bio_X509(text.get(), certificate);
  return textOf(text);
}
std::string pem(EVP_PKEY* key) {
  Text text(BIO_new(BIO_s_mem()));
  // Without a cipher the key is written unencrypted.
  PEM_write_bio_PrivateKey(text.get(), key, nullptr, nullptr, 0, nullptr, nullptr);
  return textOf(text);
}

Certificate readCertificate(const std::filesystem::path& file) {
  std::string pem = Files::read(file).value_or("");
  // The BIO reads from the string without copying it, so the string has to outlive it. A file that
  // couldn't be read yields no certificate.
  Text text(BIO_new_mem_buf(pem.data(), static_cast<int>(pem.size())));
  return Certificate(PEM_read_bio_X509(text.get(), nullptr, nullptr, nullptr));
}

// Whether the files belong together and will do for another month.
bool areGood(const LoopbackCertificates& files, std::time_t now) {
  Certificate authority = readCertificate(files.authority), certificate = readCertificate(files.certificate);
  std::string pem = Files::read(files.key).value_or("");
  Text text(BIO_new_mem_buf(pem.data(), static_cast<int>(pem.size())));
  Key key(PEM_read_bio_PrivateKey(text.get(), nullptr, nullptr, nullptr));
  if (!authority || !certificate || !key) return false;
  std::time_t inAMonth = now + 30 * kDay;
  // X509_cmp_time gives 0 for a time it can't read, which fails each of these tests. make() gives
  // both certificates the same dates, so the server's end serves for both: made for 365 days, they
  // are replaced once fewer than 30 remain.
  return X509_cmp_time(X509_get0_notBefore(certificate.get()), &now) < 0 &&
         X509_cmp_time(X509_get0_notBefore(authority.get()), &now) < 0 &&
         X509_cmp_time(X509_get0_notAfter(certificate.get()), &inAMonth) > 0 &&
         X509_check_private_key(certificate.get(), key.get()) == 1 &&
         X509_verify(certificate.get(), X509_get0_pubkey(authority.get())) == 1;
}

bool make(const LoopbackCertificates& files, std::time_t now) {
  Key authorityKey(EVP_EC_gen("P-256")), key(EVP_EC_gen("P-256"));
  Certificate authority =
      makeCertificate(now, "Talvinn on this device", authorityKey.get(), nullptr, authorityKey.get(),
                      {{NID_basic_constraints, "critical,CA:TRUE,pathlen:0"},
                       {NID_key_usage, "critical,keyCertSign"},
                       {NID_subject_key_identifier, "hash"},
                       {NID_name_constraints,
                        "critical,permitted;DNS:localhost,permitted;IP:127.0.0.0/255.0.0.0,"
                        "permitted;IP:::1/ffff:ffff:ffff:ffff:ffff:ffff:ffff:ffff"}});
  if (!authority) return false;
  Certificate certificate =
      makeCertificate(now, "Talvinn's local server", key.get(), authority.get(), authorityKey.get(),
                      {{NID_basic_constraints, "critical,CA:FALSE"},
                       {NID_key_usage, "critical,digitalSignature"},
                       {NID_ext_key_usage, "serverAuth"},
                       {NID_authority_key_identifier, "keyid"},
                       {NID_subject_alt_name, "DNS:localhost,IP:127.0.0.1,IP:::1"}});
  // Files::write gives something true on failure, and the first failure ends the chain. A set left
  // half replaced doesn't pass areGood() and is made anew next time.
  return certificate && !Files::write(files.key, pem(key.get())) &&
         !Files::write(files.certificate, pem(certificate.get())) &&
         !Files::write(files.authority, pem(authority.get()));
}

}  // namespace

std::optional<LoopbackCertificates> LoopbackCertificates::in(const std::filesystem::path& folder,
                                                             std::time_t now) {
  LoopbackCertificates files{folder / "authority.pem", folder / "server.pem", folder / "server.key"};
  // Good files are kept, so a client that trusts the authority needn't be given another at each
  // start.
  if (areGood(files, now) || make(files, now)) return files;
  Log::error("no certificate could be made in " + folder.string());
  return {};
}

}  // namespace platform
