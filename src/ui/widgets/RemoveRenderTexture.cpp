/*
 * Notes the camera's target at every late update, so that the picture can still be removed once
 * the camera is gone.
 */
#include "ui/widgets/RemoveRenderTexture.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Device.h"
#include "engine/scene/Node.h"

COMPONENT(RemoveRenderTexture)

void RemoveRenderTexture::OnLateUpdate() {
    if (const auto* camera = node->Get<engine::Camera>())
        target = camera->target;
}

void RemoveRenderTexture::OnDestroy() {
    // The camera lets go of the picture before the device removes it.
    if (auto* camera = node->Get<engine::Camera>())
        camera->target.clear();
    if (auto* device = engine::Device::Current(); device && !target.empty())
        device->RemoveTarget(target);
}
