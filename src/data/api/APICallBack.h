#pragma once

#include <string>

#include "data/api/ScreenServices.h"
#include "network/APIClient.h"

namespace N7::Utils {

// Decides what the player sees when a server call has failed, and the way on from there: stay, try again,
// back to the title, or start over from the splash.
struct APICallBack {
    using ErrorInfo = pemmit::Network::APIClient::ErrorInfo;
    using Retry = pemmit::Network::APIClient::Retry;

    static void Error(const ErrorInfo& error);
    static void Timeout(const Retry& retry);

    // Opens a new session with the identity of this device and then sends the refused call again. Calls that
    // are refused meanwhile wait for the same session, and for the player's answer if it can't be opened.
    static void ReconnectSession(const Retry& retry);

    static void SessionLost(const ErrorInfo& error, const Retry& retry);
    static void CautionInheriting();  // the server doesn't know this device any more
    static void TimeIsIncorrect();
    static void DiskIsFull();
    static void MasterDataError();
    static void EncourageAppUpdate();
    static void ShowMaintenancePopup(const std::string& message);
    static void NoNetworkError();
    static void UnexpectedErrorDialog(const std::string& message);
    static void ShowAssertToTitleDialog(const std::string& title, const std::string& message);
    static void ShowAssertToSplashDialog(const std::string& title, const std::string& message);

    static void AssertToTitle();
    static void AssertToSplash();
    static void OpenStorePage();

    // The server's code and message, as dialogs show them.
    static std::string GetErrorMessage(const ErrorInfo& error);
};

}  // namespace N7::Utils
