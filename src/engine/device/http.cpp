/*
 * Runs HTTP requests with libcurl on a worker thread and hands back exchanges that the caller
 * polls. Send puts an exchange into Waiting and wakes the worker, which prepares it, moves it to
 * Running, drives it through the multi handle and finishes it. Waiting is shared under a lock,
 * Running belongs to the worker while it runs, and the atomic Done flag hands the result to the
 * reader. Server certificates go through a callback that weighs OpenSSL's verdict, the request's
 * thumbprint and a process-wide check.
 */
#include "engine/device/http.h"

#include <curl/curl.h>
#include <openssl/evp.h>
#include <openssl/ssl.h>
#include <openssl/x509_vfy.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <mutex>
#include <thread>

#include "foundation/digest.h"

namespace Tavro::Engine {

namespace {

std::mutex checkLock;
std::shared_ptr<const CertificateCheck> certificateCheck;

// Empty when there is no certificate or the digest fails. The digits are made upper case, so a
// PinnedThumbprint must be written that way too, since the comparison is exact.
std::string Thumbprint(const X509* certificate) {
    std::array<uint8_t, EVP_MAX_MD_SIZE> digest;
    unsigned length = 0;
    if (!certificate || X509_digest(certificate, EVP_sha1(), digest.data(), &length) != 1) return {};
    std::string text = Foundation::Hex({digest.data(), length});
    std::transform(text.begin(), text.end(), text.begin(), [](char c) { return c >= 'a' ? char(c - 32) : c; });
    return text;
}

struct Exchange final : HttpExchange {
    HttpRequest Request;
    HttpAnswer Result;
    std::string Host;
    std::atomic<bool> Done = false;
    std::atomic<bool> Cancelled = false;
    CURL* Easy = nullptr;
    curl_slist* Headers = nullptr;

    ~Exchange() override { Release(); }
    void Release() {
        curl_slist_free_all(std::exchange(Headers, nullptr));
        curl_easy_cleanup(std::exchange(Easy, nullptr));
    }

    bool IsDone() const override { return Done.load(std::memory_order_acquire); }
    const HttpAnswer& Answer() const override { return Result; }
    void Cancel() override { Cancelled = true; }

    // Done must be set last: its release store pairs with the acquire in IsDone, so whoever sees
    // true also sees the whole Result. A failed exchange loses its partial body but keeps the
    // status, so a too large answer can still show Code 200.
    void Finish(HttpFailure failure, std::string error) {
        Result.Failure = failure;
        Result.Error = std::move(error);
        if (failure != HttpFailure::None) Result.Body.clear();
        Done.store(true, std::memory_order_release);
    }
};

size_t TakeBody(char* data, size_t size, size_t count, void* target) {
    auto* exchange = static_cast<Exchange*>(target);
    // Taking fewer bytes than were given makes curl stop with CURLE_WRITE_ERROR, which FailureOf
    // turns into TooLarge. With a limit of 10 and 8 bytes held, 2 more fit and 3 end the exchange.
    if (exchange->Result.Body.size() + size * count > exchange->Request.LargestAnswer) return 0;
    exchange->Result.Body.append(data, size * count);
    return size * count;
}

int TellWhetherCancelled(void* target, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    return static_cast<Exchange*>(target)->Cancelled ? 1 : 0;
}

/// Takes the place of the library's own certificate check, host name included.
int VerifyCertificate(X509_STORE_CTX* store, void* target) {
    const std::string& host = static_cast<Exchange*>(target)->Host;
    X509_VERIFY_PARAM* wanted = X509_STORE_CTX_get0_param(store);
    if (X509_VERIFY_PARAM_set1_ip_asc(wanted, host.c_str()) != 1) {
        X509_VERIFY_PARAM_set1_host(wanted, host.c_str(), host.size());
    }
    const bool valid = X509_verify_cert(store) == 1;
    std::shared_ptr<const CertificateCheck> check;
    {
        const std::lock_guard guard(checkLock);
        check = certificateCheck;
    }
    const std::string thumbprint = Thumbprint(X509_STORE_CTX_get0_cert(store));
    const std::string& pinned = static_cast<Exchange*>(target)->Request.PinnedThumbprint;
    // The pin wins over the process-wide check, which in turn may overrule the system's verdict
    // both ways. An empty pin has to be ruled out first, since a missing certificate gives an
    // empty thumbprint and the two would match.
    const bool passes = (!pinned.empty() && thumbprint == pinned) || (check ? (*check)(thumbprint, valid) : valid);
    // The stored error must agree with the result: a pass clears what the chain check left behind,
    // and a valid certificate that is refused gets an error where there was none.
    if (passes) {
        X509_STORE_CTX_set_error(store, X509_V_OK);
    } else if (valid) {
        X509_STORE_CTX_set_error(store, X509_V_ERR_APPLICATION_VERIFICATION);
    }
    return passes ? 1 : 0;
}

CURLcode InstallVerifier(CURL*, void* context, void* target) {
    SSL_CTX_set_cert_verify_callback(static_cast<SSL_CTX*>(context), VerifyCertificate, target);
    return CURLE_OK;
}

HttpFailure FailureOf(CURL* easy, CURLcode code) {
    long connections = 0;
    curl_easy_getinfo(easy, CURLINFO_NUM_CONNECTS, &connections);
    switch (code) {
        case CURLE_OK: return HttpFailure::None;
        case CURLE_URL_MALFORMAT: return HttpFailure::BadAddress;
        case CURLE_UNSUPPORTED_PROTOCOL:  // the address's, or what the server spoke
            return connections == 0 ? HttpFailure::BadAddress : HttpFailure::Protocol;
        case CURLE_COULDNT_RESOLVE_PROXY:
        case CURLE_COULDNT_RESOLVE_HOST: return HttpFailure::Resolve;
        case CURLE_COULDNT_CONNECT: return HttpFailure::Connect;
        case CURLE_SSL_CONNECT_ERROR: return HttpFailure::SecureChannel;
        case CURLE_PEER_FAILED_VERIFICATION: return HttpFailure::Certificate;
        case CURLE_SEND_ERROR: return HttpFailure::Send;
        case CURLE_PARTIAL_FILE:
        case CURLE_RECV_ERROR: return HttpFailure::Receive;
        case CURLE_GOT_NOTHING: return HttpFailure::Closed;
        case CURLE_WEIRD_SERVER_REPLY: return HttpFailure::Protocol;
        case CURLE_OPERATION_TIMEDOUT: return HttpFailure::TimeOut;
        case CURLE_WRITE_ERROR: return HttpFailure::TooLarge;
        case CURLE_ABORTED_BY_CALLBACK: return HttpFailure::Cancelled;
        default: return HttpFailure::Other;
    }
}

// Empty when the address can't be parsed, also when its scheme is missing, and Prepare then
// refuses the request. An IPv6 host loses its brackets for the certificate check: "[::1]" has 5
// characters, and 3 from index 1 leave "::1".
std::string HostOf(const std::string& address) {
    std::string host;
    CURLU* parsed = curl_url();
    char* part = nullptr;
    if (curl_url_set(parsed, CURLUPART_URL, address.c_str(), 0) == CURLUE_OK &&
        curl_url_get(parsed, CURLUPART_HOST, &part, 0) == CURLUE_OK) {
        host = part;
        curl_free(part);
        if (host.starts_with('[')) host = host.substr(1, host.size() - 2);
    }
    curl_url_cleanup(parsed);
    return host;
}

// Curl keeps pointers to the exchange and its body instead of copies, so neither may move or
// change until the transfer ends. On false, the exchange's destructor frees what was already made.
bool Prepare(Exchange& exchange) {
    const HttpRequest& request = exchange.Request;
    exchange.Host = HostOf(request.Address);
    CURL* easy = exchange.Easy = curl_easy_init();
    if (!easy || exchange.Host.empty()) return false;
    for (const auto& [name, value] : request.Headers) {
        if ((name + value).find_first_of("\r\n") != std::string::npos) return false;
        exchange.Headers = curl_slist_append(exchange.Headers, (name + ": " + value).c_str());
    }
    curl_easy_setopt(easy, CURLOPT_URL, request.Address.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, static_cast<long>(request.TimeOut.count()));
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, exchange.Headers);
    if (request.Method != "GET") {
        curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, request.Method.c_str());
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.Body.size()));
        curl_easy_setopt(easy, CURLOPT_POSTFIELDS, request.Body.data());
    }
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, TakeBody);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, &exchange);
    // Without this curl doesn't call the progress function, and Cancel would have no effect on a
    // transfer.
    curl_easy_setopt(easy, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(easy, CURLOPT_XFERINFOFUNCTION, TellWhetherCancelled);
    curl_easy_setopt(easy, CURLOPT_XFERINFODATA, &exchange);
    // The verifier checks the host name itself, since a certificate may also pass by its thumbprint. Without it no
    // connection may be made. A reused connection would skip it.
    curl_easy_setopt(easy, CURLOPT_SSL_VERIFYHOST, 0L);
    curl_easy_setopt(easy, CURLOPT_FRESH_CONNECT, 1L);
    curl_easy_setopt(easy, CURLOPT_FORBID_REUSE, 1L);
    curl_easy_setopt(easy, CURLOPT_SSL_SESSIONID_CACHE, 0L);
    curl_easy_setopt(easy, CURLOPT_SSL_CTX_DATA, &exchange);
    return curl_easy_setopt(easy, CURLOPT_SSL_CTX_FUNCTION, InstallVerifier) == CURLE_OK;
}

}  // namespace

struct Http::Worker {
    CURLM* Multi;
    std::mutex Lock;
    std::vector<std::shared_ptr<Exchange>> Waiting;  // guarded by Lock
    std::vector<std::shared_ptr<Exchange>> Running;  // the thread's own
    std::atomic<bool> Stopping = false;
    std::thread Thread;

    Worker() {
        static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
        (void)ready;
        Multi = curl_multi_init();
        Thread = std::thread([this] { Run(); });
    }

    // The thread has to be joined before the lists are touched here, since Running has no lock.
    // Handles leave the multi handle before it is cleaned up, and unfinished exchanges end as
    // Cancelled, so nobody waits for them forever.
    ~Worker() {
        Stopping = true;
        curl_multi_wakeup(Multi);
        Thread.join();
        for (const auto& exchange : Running)
            curl_multi_remove_handle(Multi, exchange->Easy);
        for (const auto* list : {&Running, &Waiting}) {
            for (const auto& exchange : *list)
                exchange->Finish(HttpFailure::Cancelled, "The program ends.");
        }
        curl_multi_cleanup(Multi);
    }

    void Run() {
        while (!Stopping) {
            std::vector<std::shared_ptr<Exchange>> fresh;
            {
                const std::lock_guard guard(Lock);
                fresh.swap(Waiting);
            }
            for (auto& exchange : fresh) {
                if (Prepare(*exchange) && curl_multi_add_handle(Multi, exchange->Easy) == CURLM_OK) {
                    Running.push_back(std::move(exchange));
                } else {
                    exchange->Finish(HttpFailure::BadAddress, "The request can't be sent.");
                }
            }
            int running = 0;
            curl_multi_perform(Multi, &running);
            TakeFinished();
            // Send and the destructor cut the wait short with a wakeup. Cancel doesn't, so while
            // something runs the wait is at most 100 ms, after which curl can ask
            // TellWhetherCancelled again.
            curl_multi_poll(Multi, nullptr, 0, Running.empty() ? 60'000 : 100, nullptr);
        }
    }

    void TakeFinished() {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(Multi, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            // Handle and code are copied now because the message is gone once the handle is
            // removed. FailureOf still needs the handle, so it comes before Release.
            CURL* easy = message->easy_handle;
            const CURLcode code = message->data.result;
            const auto found = std::find_if(Running.begin(), Running.end(),
                                            [easy](const auto& exchange) { return exchange->Easy == easy; });
            const std::shared_ptr<Exchange> exchange = *found;
            Running.erase(found);
            curl_multi_remove_handle(Multi, easy);
            long status = 0;
            curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
            exchange->Result.Code = static_cast<int>(status);
            const HttpFailure failure = FailureOf(easy, code);
            exchange->Release();
            exchange->Finish(failure, code == CURLE_OK ? "" : curl_easy_strerror(code));
        }
    }
};

Http::Http() : _worker(std::make_unique<Worker>()) {}
Http::~Http() = default;

// The worker holds its own reference, so dropping the result doesn't cancel the exchange. _sent
// has no lock, so Send and IsBusy mustn't run at the same time on different threads.
std::shared_ptr<HttpExchange> Http::Send(HttpRequest request) {
    auto exchange = std::make_shared<Exchange>();
    exchange->Request = std::move(request);
    {
        const std::lock_guard guard(_worker->Lock);
        _worker->Waiting.push_back(exchange);
    }
    curl_multi_wakeup(_worker->Multi);
    std::erase_if(_sent, [](const auto& earlier) { return earlier.expired(); });
    _sent.push_back(exchange);
    return exchange;
}

bool Http::IsBusy() const {
    return std::ranges::any_of(_sent, [](const auto& sent) {
        const auto exchange = sent.lock();
        return exchange && !exchange->IsDone();
    });
}

// Takes effect at the next certificate, also for exchanges already sent. A check that is just
// running stays alive through the worker's shared pointer, and an empty function restores the
// default.
void Http::SetCertificateCheck(CertificateCheck check) {
    const std::lock_guard guard(checkLock);
    certificateCheck = check ? std::make_shared<const CertificateCheck>(std::move(check)) : nullptr;
}

}  // namespace Tavro::Engine
