#pragma once

#include <functional>

#include "network/APIClient.h"

namespace N7 {

// Tells the player of the failed calls that are asked at or below its node, or in its scene: every screen
// root.
struct IApiFailures {
    using ErrorInfo = pemmit::Network::APIClient::ErrorInfo;

    virtual ~IApiFailures() = default;
    virtual void ApiErrorCallback(const ErrorInfo& error) = 0;
    virtual void ApiTimeoutCallback(const std::function<void()>& retry) = 0;
};

}  // namespace N7
