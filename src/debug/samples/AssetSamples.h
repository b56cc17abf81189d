#pragma once

#include "assets/IncludeAssetExporter.h"
#include "engine/draw/Image.h"

// Changes a picture between two bundles of a set of its own, which needs no download.
class AssetSample : public engine::Component {
public:
    engine::Ref<engine::Image> image;
    MEMBERS(AssetSample, Component, required(image))
    ACTIONS(OnLoadA, OnLoadB)

    void OnLoadA();
    void OnLoadB();

    void OnStart() override;

private:
    void Show(const std::string& bundle, const std::string& picture);
};

// Installs the files that came with the program, and tells of each.
class ExportSample : public engine::Component {
public:
    engine::Ref<engine::Text> log;
    MEMBERS(ExportSample, Component, required(log))
    ACTIONS(Export)

    void Export();

private:
    N7::Utils::IncludeAssetExporter exporter;
    engine::RoutineRef exporting;
};
