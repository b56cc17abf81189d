/*
 * Signs this device up for messages or off again: the token is posted only if there is one, but
 * the topic is subscribed regardless.
 */
#include "data/api/PushToken.h"

#include "app/device/Platform.h"
#include "app/device/PushNotification.h"

namespace N7::Entities {

void PushTokenEnity::SendToken() {
    if (const std::string token = PushNotification::GetToken(); !token.empty())
        Post(Request{token}, {});
    Platform::Current().SubscribePushTopic(topicName);
}

void PushTokenEnity::DeleteToken() {
    DeletePushTokenEnity::Post({}, {});
    Platform::Current().UnsubscribePushTopic(topicName);
}

}  // namespace N7::Entities
