/*
 * Sends sample requests and logs their results, and shows a failed call handled by the screen
 * itself. ProcessTransaction makes the call, an error goes through the two ConfirmRetryNetwork
 * overloads to a dialog, and its OK button starts the call again.
 */
#include "debug/samples/NetSamples.h"

#include "app/Deployment.h"
#include "app/text/TextIds.h"
#include "assets/Conductor.h"
#include "data/api/APICallBack.h"
#include "data/api/Endpoints.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

using N7::Utils::TextData;
using pemmit::Network::APIClient;

COMPONENT(NetSample)
COMPONENT(ResponseErrorExampleController)

namespace {

constexpr const char* NoNetwork = "通信エラーが発生しました。\n電波状況の良好な場所でお試しください。";

void LogResponse(const std::string& body) {
    engine::LogInfo("response / " + engine::FromJson<NetSample::SampleResponse>(body).result);
}

// Repeats the character 256 times; one that takes three bytes in UTF-8 gives 768 bytes.
std::string LongText(const char* character) {
    std::string text;
    for (int i = 0; i < 256; ++i)
        text += character;
    return text;
}

// True for an empty text too. Only spaces count as blank, not line breaks.
bool IsBlank(const std::string& text) {
    return text.find_first_not_of(' ') == text.npos;
}

void ReturnToTitle() {
    engine::LogInfo("Start Sceneへ");
    N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Start);
}

}  // namespace

void NetSample::OnSendLogin() {
    APIClient::Instance()->Post("/login", engine::ToJson(SampleLoginRequest{1}), LogResponse);
}

void NetSample::OnSendTest() {
    const SampleRequest request{1, LongText("あ"), LongText("い")};
    APIClient::Instance()->Post("/test", engine::ToJson(request), LogResponse);
}

void NetSample::OnGetTest() {
    APIClient::Instance()->Get("/user_card", LogResponse);
}

std::string ResponseErrorEntity::Request::ApiFullURL() const {
    std::string host = Deployment::Current().testHost;
    // Without a test host the server's own is used, cut before "/api/": "host/api/v1" gives
    // "host". If "/api/" is not in it, find returns npos and the whole endpoint is kept.
    if (const std::string& server = APIClient::Instance()->EndPoint; host.empty())
        host = server.substr(0, server.find("/api/"));
    return host.append(N7::Entities::Endpoint::Of("ResponseErrorEntity").path);
}

void ResponseErrorExampleController::OnStart() {
    N7::Sound::Conductor::Initialize();
    ProcessTransaction();
}

void ResponseErrorExampleController::ProcessTransaction() {
    const auto onError = [this](const ErrorInfo& error) { ConfirmRetryNetwork(error); };
    const auto ignoreTimeout = [](const APIClient::Retry&) {};
    // The empty second argument means that a success does nothing here. The error handler is tied
    // to this component, since the answer may come after the screen has gone.
    ResponseErrorEntity::Get(ResponseErrorEntity::Request{}, {}, engine::WhenAlive(this, onError),
                             ignoreTimeout);
}

void ResponseErrorExampleController::ConfirmRetryNetwork(const ErrorInfo& errorInfo) {
    engine::LogInfo("responseCode : " + std::to_string(errorInfo.responseCode));
    engine::LogInfo("errorMessage : " + errorInfo.errorMessage);
    engine::LogInfo("errorCode : " + errorInfo.errorCode);
    engine::LogInfo("body : " + errorInfo.bodyText);
    // A message from the server goes through GetErrorMessage. Otherwise the body is shown, unless
    // it is HTML, which gets a general sentence; a blank body ends up as NoNetwork in the other
    // overload.
    if (!IsBlank(errorInfo.errorMessage))
        ConfirmRetryNetwork(N7::Utils::APICallBack::GetErrorMessage(errorInfo));
    else
        ConfirmRetryNetwork(errorInfo.hasHtmlText ? "エラーが発生しました。" : errorInfo.bodyText);
}

void ResponseErrorExampleController::ConfirmRetryNetwork(const std::string& mesage) {
    N7::Utils::ScreenServices::Current().showDialog(
        {.layout = ModalCreatorTemplatesName::GenericMsgBoxOkCancel,
         .title = "通信エラー",
         .label = IsBlank(mesage) ? NoNetwork : mesage,
         .ok = TextData::IDs::DoRetry,
         .cancel = TextData::IDs::Return_Title,
         .onOk = engine::WhenAlive(this, [this] { ProcessTransaction(); }),
         .onCancel = ReturnToTitle,
         .urgent = false,
         .closesOnTap = false});
}
