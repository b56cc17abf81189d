/*
 * Sends requests over HTTP and brings each outcome to the caller's callbacks. The four verbs fill
 * a Call, Send wraps it in a shared Progress, and Attempt sends it, again if need be. OnDataLoaded
 * takes the reply and OnTimeout the silence; each either leads to another Attempt or ends the
 * call. Cookie, token, custom headers and the session number belong to the client and are shared
 * by its calls. A full http or https address counts as foreign and gets no cookie, token, basic
 * authorization or cipher.
 */
#include "network/APIClient.h"

#include <openssl/evp.h>

#include "app/device/Device.h"
#include "app/text/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/io/Http.h"
#include "network/N7GK.h"

COMPONENT(pemmit::Network::APIClient)

namespace pemmit::Network {
namespace {

using Data::Crypt::CRYPT_TYPE;

constexpr const char* FirstCookie = "game=Brindleway;";
constexpr double ResendDelay = 1;
constexpr int ReconnectLimit = 2;

bool IsAbsolute(const std::string& address) {
    return address.starts_with("http://") || address.starts_with("https://");
}

std::string Base64(const std::string& text) {
    // Four characters for every started group of three bytes, and one for the terminator that
    // EVP_EncodeBlock writes: 4 bytes need 8 + 1. The resize then cuts the terminator off.
    std::string out(4 * ((text.size() + 2) / 3) + 1, '\0');
    out.resize(EVP_EncodeBlock(reinterpret_cast<uint8_t*>(out.data()),
                               reinterpret_cast<const uint8_t*>(text.data()), static_cast<int>(text.size())));
    return out;
}

bool IsEnciphered(const engine::HttpReply& reply) {
    const std::string_view type = reply.Header("Content-Type");
    // The comparison is exact: JSON with this very charset counts as enciphered, a bare
    // "application/json" as plain.
    return type == "application/x-gk-json" || type == "application/json; charset=utf-8";
}

bool IsHTML(const engine::HttpReply& reply) {
    return reply.Header("Content-Type").find("text/html") != std::string_view::npos;
}

// In the shape of the server's own errors.
APIClient::ErrorInfo Unreadable(int64_t status, const std::exception& error) {
    const auto body = engine::Json::Object({{"code", "A029"}, {"message", error.what()}, {"status", 2929}});
    // ErrorInfo parses this text again, and so finds "A029" where it looks for a server's code.
    return {status, engine::ToJson(engine::Json::Object({{"error", body}})), false};
}

}  // namespace

// A call with what all its sendings share.
struct APIClient::Progress : Call {
    // The base is built first, so `apiAction` can already be read for isForeign.
    explicit Progress(Call call) : Call(std::move(call)), isForeign(IsAbsolute(apiAction)) {}

    void Fail(const ErrorInfo& error) const {
        if (failed)
            failed(error);
    }

    bool IsOver() const { return isForgotten && isForgotten(); }

    const bool isForeign;
    int resends = 0;
    int newSessions = 0;
    int session = 0;  // in which it was sent last
};

APIClient::ErrorInfo::ErrorInfo(int64_t code, std::string body, bool isHtml)
    : responseCode(std::max<int64_t>(code, 0)), bodyText(std::move(body)), hasHtmlText(isHtml) {
    // The parse reads the member, since `body` has been moved from by now.
    try {
        const auto reply = engine::FromJson<engine::Json>(bodyText);
        errorCode = reply["error"]["code"].Text();
        errorMessage = reply["error"]["message"].Text();
    } catch (const engine::DataError&) {
        // a page, or nothing: the status has to do
    }
}

void APIClient::Get(std::string apiAction, Success success, Failed failed, Timeout timeout) {
    Send({"GET", std::move(apiAction), {}, std::move(success), std::move(failed), std::move(timeout)});
}

void APIClient::Post(std::string apiAction, std::string requestData, Success success, Failed failed,
                     Timeout timeout) {
    Send({"POST", std::move(apiAction), std::move(requestData), std::move(success), std::move(failed),
          std::move(timeout)});
}

void APIClient::Put(std::string apiAction, std::string requestData, Success success, Failed failed,
                    Timeout timeout) {
    Send({"PUT", std::move(apiAction), std::move(requestData), std::move(success), std::move(failed),
          std::move(timeout)});
}

void APIClient::Delete(std::string apiAction, std::string requestData, Success success, Failed failed,
                       Timeout timeout) {
    Send({"DELETE", std::move(apiAction), std::move(requestData), std::move(success), std::move(failed),
          std::move(timeout)});
}

void APIClient::AddCustomHeader(const std::string& key, std::string value, bool overwrite) {
    if (overwrite || !customHeader.contains(key))
        customHeader[key] = std::move(value);
}

void APIClient::Send(Call call) {
    Attempt(std::make_shared<Progress>(std::move(call)));
}

void APIClient::Attempt(const std::shared_ptr<Progress>& call) {
    if (call->IsOver())
        return;
    // A copy: a new session may replace the key before the reply to this request arrives.
    const Crypter crypter = CryptType == CRYPT_TYPE::GK && !call->isForeign && gk ? gk->Clone() : nullptr;
    // Remembered so that a 401 can be matched with the session it was sent in.
    call->session = session;
    std::weak_ptr<engine::HttpCall::State> sent;
    try {
        sent = engine::Http::Send(CreateRequest(*call, crypter),
                                  WhenAlive(this,
                                            [this, call, crypter](const engine::HttpReply& reply) {
                                                OnDataLoaded(call, crypter, reply);
                                            }))
                   .state;
    } catch (const std::exception& error) {
        engine::LogWarning(call->verb + " " + call->apiAction + " can't be sent: " + error.what());
        // The error text is copied now, because `error` ends with this handler. The callback is
        // left to the timer instead of running inside the caller's Send.
        engine::AfterReal(0, this, [call, info = Unreadable(0, error)] { call->Fail(info); });
        return;
    }
    // Each sending has a timer of its own. It holds only weak references, so it keeps neither
    // request nor call alive, and does nothing when the reply has come or the call is gone.
    engine::AfterReal(timeoutSec, this, [this, sent, waiting = std::weak_ptr(call)] {
        engine::HttpCall late;
        late.state = sent.lock();
        const auto call = waiting.lock();
        if (!late.state || late.IsDone() || !call)
            return;
        // The old request ends before OnTimeout may send a new one, so two sendings of a call
        // don't run side by side.
        late.Abort();
        OnTimeout(call);
    });
}

engine::HttpRequest APIClient::CreateRequest(const Progress& call, const Crypter& crypter) {
    engine::HttpRequest request{.method = call.verb, .url = call.apiAction};
    const auto add = [&](const std::string& name, const std::string& value) {
        request.headers.emplace_back(name, value);
    };
    const bool enciphers = CryptType == CRYPT_TYPE::GK && !call.isForeign;
    add("Content-Type", enciphers ? "application/x-gk-json" : "application/json; charset=UTF-8");
    if (!call.isForeign) {
        std::string_view base = EndPoint;
        // Avoids a double slash: "v1/" and "/user" give "v1/user". A slash missing on both sides
        // is not added.
        if (base.ends_with('/') && call.apiAction.starts_with('/'))
            base.remove_suffix(1);
        request.url.insert(0, base);
        if (!token.empty())
            add("X-CSRF-Token", token);
        add("Cookie", cookie.empty() ? FirstCookie : cookie);
    }
    // Without overwriting, so a value that the caller has set under these names stays.
    AddCustomHeader("X-APP-PLATFORM", App::Device::PlatformName(true), false);
    AddCustomHeader("X-APP-DEVICE", App::Device::DeviceName(), false);
    if (EnableBasicAuth && !call.isForeign)
        add("Authorization", "Basic " + Base64(BasicAuth.Id + ":" + BasicAuth.Pass));
    for (const auto& [name, value] : customHeader)
        add(name, value);

    if (enciphers && !call.requestData.empty()) {
        // Thrown inside Attempt's try, so the caller hears of it through `failed`. A request
        // without a body needs no crypter and goes out empty.
        if (!crypter)
            throw std::logic_error("there is no crypter");
        request.body = gk::AsText(crypter->Encode(gk::AsBytes(call.requestData)));
    } else {
        request.body = call.requestData;
    }
    return request;
}

void APIClient::OnDataLoaded(const std::shared_ptr<Progress>& call, const Crypter& crypter,
                             const engine::HttpReply& reply) {
    if (call->IsOver())
        return;
    // Before the status is looked at, so that even a 401 or 408 can renew cookie and token for the
    // next sending.
    if (!call->isForeign) {
        if (const auto value = reply.Header("SET-COOKIE"); !value.empty())
            cookie = value;
        if (const auto value = reply.Header("SET-TOKEN"); !value.empty())
            token = value;
    }
    const std::string what = call->verb + " " + call->apiAction + ": ";
    if (reply.status == 200)
        engine::LogDebug(what + "200");
    else
        engine::LogDebug(Format("Server Error [url {2}], [code {0}], [error {1}]", reply.status, reply.error,
                                call->apiAction));

    // Only sendings after which a session key exists count towards the limit. After two of them
    // the next 401 goes on below as an ordinary error.
    if (reply.status == 401 && call->reconnects && ReconnectSession && !call->isForeign &&
        call->newSessions < ReconnectLimit) {
        engine::LogDebug(Format("Reconnect Session -> [url {0}]", call->apiAction));
        const auto sendAgain = [this, call] {
            // One that could not be opened is none: the player may try again for as long as he likes.
            call->newSessions += N7GK::Instance()->HasSessionKey();
            Attempt(call);
        };
        engine::AfterReal(ResendDelay, this, [this, call, sendAgain] {
            if (call->IsOver())
                return;
            // Another call may have opened one meanwhile; a further one would end it.
            if (session != call->session)
                return sendAgain();
            ReconnectSession(WhenAlive(this, [this, call, sendAgain] {
                // Two calls sent in session 3 may both have asked for a new one. The first makes
                // it 4, and the second leaves it at 4, so the number doesn't run ahead.
                session = std::max(session, call->session + 1);
                sendAgain();
            }));
        });
        return;
    }
    // The count goes up only for a 408, and OnTimeout shares it. With a limit of 3, a call is sent
    // up to four times; the last 408 then fails like other errors.
    if (reply.status == 408 && ++call->resends <= DEFAULT_TIMEOUT_RETRY_LIMIT) {
        engine::LogDebug(
            Format("Server Timeout -> Retry [count {0}], [url {1}]", call->resends, call->apiAction));
        engine::AfterReal(ResendDelay, this, [this, call] { Attempt(call); });
        return;
    }

    std::string body = reply.body;
    // Uses the clone made for this sending. Bodies of errors are deciphered too, before the status
    // is checked, so that ErrorInfo can read their code.
    if (crypter && IsEnciphered(reply)) {
        try {
            body = gk::AsText(crypter->Decode(gk::AsBytes(reply.body)));
        } catch (const std::exception& error) {
            engine::LogWarning(what + "the reply can't be deciphered: " + error.what());
            return call->Fail(Unreadable(reply.status, error));
        }
    }
    // Only 200 is a success; a 204 ends in `failed` too.
    if (reply.status != 200)
        return call->Fail({reply.status, std::move(body), IsHTML(reply)});
    if (call->success)
        call->success(body);
}

void APIClient::OnTimeout(const std::shared_ptr<Progress>& call) {
    if (call->IsOver())
        return;
    engine::LogWarning(Format("Network Unreachable. [count {0}], [url {1}]", call->resends, call->apiAction));
    if (++call->resends <= DEFAULT_TIMEOUT_RETRY_LIMIT) {
        engine::LogDebug("Network Unreachable. -> Retry");
        return Attempt(call);
    }
    engine::LogDebug("Network Unreachable. <OVER!>");
    // The caller gets a function that sends the call once more. The count stays above the limit,
    // so another silence comes straight back here without automatic retries.
    if (call->timeout)
        call->timeout(WhenAlive(this, [this, call] { Attempt(call); }));
    else
        call->Fail({});
}

}  // namespace pemmit::Network
