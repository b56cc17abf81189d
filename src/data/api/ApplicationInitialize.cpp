/*
 * Sets up the cipher, then the API client's headers, authentication and crypter, and last the
 * server address, key and saved identity. ChangeConnectDistination reads its settings afresh on
 * each call, so it can also be used alone after they change.
 */
#include "data/api/ApplicationInitialize.h"

#include "app/Deployment.h"
#include "data/player/UserGameData.h"
#include "engine/base/Log.h"
#include "network/APIClient.h"
#include "network/N7GK.h"

using pemmit::Data::Crypt::CRYPT_TYPE;
using pemmit::Network::APIClient;

namespace {

void AppServerSetting() {
    const Deployment& deployment = Deployment::Current();
    APIClient& client = *APIClient::Instance();
    client.AddCustomHeader("X-APP-VERSION", N7::ApplicationVersion::Number, false);
    client.AddCustomHeader("X-APP-CODE", "n7", false);
    client.BasicAuth = {deployment.basicAuthId, deployment.basicAuthPassword};
    client.EnableBasicAuth = true;
    client.SetGk(N7GK::Instance()->GetApiCrypter());
    ApplicationInitialize::ServerConnectSetting::ChangeConnectDistination();
    engine::LogDebug("AppServerSetting Initialized");
}

}  // namespace

void ApplicationInitialize::Initialize() {
    loginModeVELK = false;
    // Comes first, since AppServerSetting takes the crypter from N7GK.
    N7GK::Instance()->Initialize();
    AppServerSetting();
}

void ApplicationInitialize::ServerConnectSetting::ChangeConnectDistination() {
    APIClient& client = *APIClient::Instance();
    client.EndPoint = api_server.empty() ? Deployment::Current().apiServer : api_server;
    client.CryptType = CRYPT_TYPE::GK;
    // Drops a key that a session with the previous address may have set.
    N7GK::Instance()->ResetKey();
    auto& identity = N7::LocalData::UserGameData::Instance();
    // Set before Load, because it decides which files are read.
    identity.SetSavePathDir(user_data_dir);
    identity.Load(true);
}
