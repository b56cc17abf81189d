/*
 * Pushes values held by components onto the graphic of the same node. OnCreate looks that graphic
 * up once into ren, and the updates write floats by member name through the static SetFloat;
 * without a graphic they do nothing.
 */
#include "ui/figures/MaterialDrivers.h"

#include "engine/draw/RawImage.h"
#include "engine/scene/Node.h"

COMPONENT(CustomShaderPropertyController)
COMPONENT(SimpleCustomShaderPropertyController)
COMPONENT(CustomMaterialAnimationController)

void MaterialDriver::OnCreate() {
    ren = node->Get<engine::Graphic>();
}

void MaterialDriver::SetColor(engine::Color color) {
    if (ren)
        ren->color = color;
}

void MaterialDriver::SetFloat(const std::string& property, float value) {
    if (ren)
        SetFloat(*ren, property, value);
}

void MaterialDriver::SetFloat(engine::Graphic& graphic, const std::string& property, float value) {
    const auto* type = engine::ComponentType::Of(graphic);
    const engine::Member* member = type ? type->info().Find(property) : nullptr;
    // Computed members and those that are not real numbers are passed over in silence, like
    // unknown names. The cast to void* gives the start of the whole object, whichever base the
    // reference names.
    if (member && !member->compute && member->type().kind == engine::Kind::Real)
        engine::WriteReal(member->type(), member->In(dynamic_cast<void*>(&graphic)), value);
}

void CustomShaderPropertyController::OnStart() {
    SetColor(materialColor);
    if (auto* raw = dynamic_cast<engine::RawImage*>(ren.get()))
        raw->partSize = {UVTilling_x, UVTilling_y};
}

void CustomShaderPropertyController::OnUpdate() {
    // Pairs by index up to the shorter list: three names with two values set two members.
    for (size_t i = 0; i < std::min(propertyName.size(), values.size()); ++i)
        SetFloat(propertyName[i], values[i]);
    if (auto* raw = dynamic_cast<engine::RawImage*>(ren.get()))
        raw->partAt = Offset;
    SetColor(materialColor);
}

void SimpleCustomShaderPropertyController::OnCreate() {
    // Must come first: it fills ren, without which the update that follows would write nothing.
    MaterialDriver::OnCreate();
    OnUpdate();
}

void SimpleCustomShaderPropertyController::OnUpdate() {
    SetFloat(propertyName, values);
    SetColor(materialColor);
}

void CustomMaterialAnimationController::OnUpdate() {
    SetFloat(floatproperty1name, floatProperty1);
    SetFloat(floatproperty2name, floatProperty2);
}
