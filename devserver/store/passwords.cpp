#include "devserver/store/passwords.h"

#include <openssl/evp.h>

#include <array>

#include "devserver/store/secrets.h"
#include "foundation/digest.h"
#include "foundation/error_text.h"
#include "foundation/log.h"
#include "foundation/text.h"

namespace Tavro::DevServer {

using namespace Foundation;

namespace {

constexpr size_t MostWaitingPasswords = 64;

/// "rounds:salt:key", so that a stored password stays good when the rounds are raised.
std::string Derive(const std::string& password, const std::string& salt, int32_t rounds) {
    std::array<uint8_t, 32> key{};
    if (!PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), AsBytes(salt).data(),
                           static_cast<int>(salt.size()), rounds, EVP_sha256(), key.size(), key.data()))
        throw std::runtime_error("A password can't be stretched.");
    return Format("{0}:{1}:{2}", rounds, salt, Hex(key));
}

}  // namespace

void Passwords::Stretch(std::string password, std::function<void(const std::string&)> done) {
    Add({std::move(password), NewSecret(), _rounds, std::move(done)});
}

void Passwords::Check(std::string password, const std::string& stored, std::function<void(bool)> done) {
    Job job{std::move(password), "", _rounds,
            [stored, done = std::move(done)](const std::string& derived) { done(IsSameSecret(derived, stored)); }};
    if (const auto parts = Split(stored, ':'); parts.size() == 3 && ParseNumber(parts[0], job.Rounds))
        job.Salt = parts[1];
    Add(std::move(job));
}

void Passwords::Add(Job job) {
    if (_jobs.size() == MostWaitingPasswords) throw std::runtime_error("Too many passwords wait.");
    _jobs.push_back(std::move(job));
}

void Passwords::Service() {
    if (_jobs.empty()) return;
    if (!_first.valid())
        _first =
            std::async(std::launch::async, Derive, _jobs.front().Password, _jobs.front().Salt, _jobs.front().Rounds);
    if (_first.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    const auto done = std::move(_jobs.front().Done);
    _jobs.pop_front();
    try {
        done(_first.get());
    } catch (const std::exception&) {
        ShareLogger::Instance().Error("A sign-in by password has failed: {0}", ErrorText());
    }
}

}  // namespace Tavro::DevServer
