#pragma once

#include <string>
#include <vector>

#include "engine/draw/Graphic.h"

// Copy their values onto the graphic of their node in every frame: a clip that moves them drives any kind of
// graphic. A property is a `float` member of the graphic, like "fill"; one that it lacks is passed over.

class MaterialDriver : public engine::Component {
public:
    MEMBERS(MaterialDriver, Component)
    static void SetFloat(engine::Graphic& graphic, const std::string& property, float value);
    void OnCreate() override;

protected:
    void SetColor(engine::Color color);
    void SetFloat(const std::string& property, float value);

    engine::Ref<engine::Graphic> ren;
};

// Tiling and offset choose the part that a RawImage shows, which must lie within its picture.
// On no screen yet.
class CustomShaderPropertyController : public MaterialDriver {
public:
    engine::Color materialColor;
    std::vector<std::string> propertyName;
    std::vector<float> values;
    float UVTilling_x = 1, UVTilling_y = 1;  // read once, at the start
    engine::Vec2 Offset;
    MEMBERS(CustomShaderPropertyController, MaterialDriver, materialColor, propertyName, values, UVTilling_x,
            UVTilling_y, Offset)

    void OnStart() override;
    void OnUpdate() override;
};

// On no screen yet.
class SimpleCustomShaderPropertyController : public MaterialDriver {
public:
    engine::Color materialColor;
    std::string propertyName;
    float values = 0;
    MEMBERS(SimpleCustomShaderPropertyController, MaterialDriver, materialColor, propertyName, values)

    void OnCreate() override;
    void OnUpdate() override;
};

// On no screen yet.
class CustomMaterialAnimationController : public MaterialDriver {
public:
    std::string floatproperty1name, floatproperty2name;
    float floatProperty1 = 0, floatProperty2 = 0;
    MEMBERS(CustomMaterialAnimationController, MaterialDriver, floatproperty1name, floatProperty1,
            floatproperty2name, floatProperty2)

    void OnUpdate() override;
};
