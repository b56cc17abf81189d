#pragma once

#include <string>

#include "data/api/BaseEntity.h"
#include "engine/scene/Component.h"

// Calls without an entity class. Their answers go to the log, their failures nowhere.
class NetSample : public engine::Component {
public:
    struct SampleLoginRequest {
        int32_t id = 0;
        RECORD(SampleLoginRequest, id)
    };
    struct SampleRequest {
        int32_t id = 0;
        std::string text1, text2;
        RECORD(SampleRequest, id, text1, text2)
    };
    struct SampleResponse {
        std::string result;
        RECORD(SampleResponse, result)
    };

    MEMBERS(NetSample, Component)
    ACTIONS(OnSendLogin, OnSendTest, OnGetTest)

    void OnSendLogin();
    void OnSendTest();
    void OnGetTest();
};

// A page that is not there, on the test host of the deployment.
struct ResponseErrorEntity : N7::Entities::BaseEntity<ResponseErrorEntity> {
    struct Request {
        RECORD(Request)
        std::string ApiFullURL() const;
    };
    RECORD(ResponseErrorEntity)
};

// A screen that deals with a failed call itself: it tells what went wrong and offers to try again.
class ResponseErrorExampleController : public engine::Component {
public:
    using ErrorInfo = pemmit::Network::APIClient::ErrorInfo;

    MEMBERS(ResponseErrorExampleController, Component)

    void ProcessTransaction();
    void ConfirmRetryNetwork(const ErrorInfo& errorInfo);
    void ConfirmRetryNetwork(const std::string& mesage);

    void OnStart() override;
};
