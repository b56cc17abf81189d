#pragma once

#include <functional>
#include <memory>
#include <string>

#include "app/Singleton.h"
#include "engine/base/OrderedMap.h"
#include "network/ICrypt.h"

namespace engine {
struct HttpReply;
struct HttpRequest;
}  // namespace engine

namespace pemmit::Network {

struct BasicAuthInfo {
    std::string Id, Pass;
};

// Sends every call to the game server (docs/protocol.md) and tells its outcome once, in a later frame. What
// an expired session or a busy server breaks off is sent again without a word.
class APIClient : public Utils::SingletonComponent<APIClient> {
public:
    static constexpr double DEFAULT_TIMEOUT_SEC = 20;
    static constexpr int DEFAULT_TIMEOUT_RETRY_LIMIT = 2;

    // A failed call.
    struct ErrorInfo {
        ErrorInfo() = default;
        // Finds the server's code and message in the body.
        ErrorInfo(int64_t code, std::string body, bool isHtml);

        int64_t responseCode = 0;  // HTTP status; 0: no reply came
        std::string bodyText;
        bool hasHtmlText = false;
        std::string errorCode;  // the server's, or A029 for a reply that can't be deciphered
        std::string errorMessage;
    };

    using Retry = std::function<void()>;
    using Success = std::function<void(const std::string& body)>;
    using Failed = std::function<void(const ErrorInfo&)>;
    using Timeout = std::function<void(const Retry&)>;

    struct Call {
        std::string verb;
        // A path below the end point. An absolute address goes to another server: it gets no cipher and
        // neither credentials nor session.
        std::string apiAction;
        std::string requestData;  // JSON, or nothing
        Success success;
        Failed failed;
        Timeout timeout;         // without one, a time-out is a failure without a reply
        bool reconnects = true;  // a refused session (401) is opened anew, twice at most
        // Once it says so, the call is not sent again, and ends without a word.
        std::function<bool()> isForgotten;
    };
    void Send(Call call);

    void Get(std::string apiAction, Success success, Failed failed = {}, Timeout timeout = {});
    void Post(std::string apiAction, std::string requestData, Success success, Failed failed = {},
              Timeout timeout = {});
    void Put(std::string apiAction, std::string requestData, Success success, Failed failed = {},
             Timeout timeout = {});
    void Delete(std::string apiAction, std::string requestData, Success success, Failed failed = {},
                Timeout timeout = {});

    void SetGk(std::shared_ptr<Data::Crypt::ICrypt> crypter) { gk = std::move(crypter); }
    void AddCustomHeader(const std::string& key, std::string value, bool overwrite);
    void RemoveCustomHeader(const std::string& key) { customHeader.erase(key); }

    std::string EndPoint = "http://127.0.0.1:8080/api/v1";
    bool EnableBasicAuth = false;
    BasicAuthInfo BasicAuth;
    Data::Crypt::CRYPT_TYPE CryptType = Data::Crypt::CRYPT_TYPE::NONE;  // only GK enciphers
    double timeoutSec = DEFAULT_TIMEOUT_SEC;

    // Opens a new session and then runs the action, which sends the refused call again.
    std::function<void(Retry)> ReconnectSession;

private:
    struct Progress;
    using Crypter = std::shared_ptr<Data::Crypt::ICrypt>;

    void Attempt(const std::shared_ptr<Progress>& call);
    engine::HttpRequest CreateRequest(const Progress& call, const Crypter& crypter);
    void OnDataLoaded(const std::shared_ptr<Progress>& call, const Crypter& crypter,
                      const engine::HttpReply& reply);
    void OnTimeout(const std::shared_ptr<Progress>& call);

    engine::OrderedMap<std::string, std::string> customHeader;
    std::string cookie;
    std::string token;
    int session = 0;  // counts those opened after refusals
    Crypter gk;
};

}  // namespace pemmit::Network
