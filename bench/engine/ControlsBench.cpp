#include <benchmark/benchmark.h>

#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

using namespace engine;

namespace {

Node& MakeList(int rows, const std::string& control) {
    std::string all;
    for (int i = 0; i < rows; ++i)
        all += "<node name=\"Row\" size=\"400 60\"><Image/>" + control +
               "<node name=\"Label\" fill=\"4\"><Image/></node></node>";
    return Instantiate(*Layout::ReadTemplate(
        "<template><node name=\"Canvas\"><Canvas/><node name=\"A\"><Image/><node name=\"B\"><Image/>"
        "<node name=\"List\" size=\"400 60\"><Column/><FitContent/>" +
            all + "</node></node></node></node></template>",
        "t.xml"));
}

// A frame with 300 nodes in a column, without and with a button on each.
void IdleControls(benchmark::State& state) {
    World world;
    MakeList(300, state.range(0) ? "<Button/>" : "");
    for (auto _ : state)
        world.Frame(0.02);
}
BENCHMARK(IdleControls)->Arg(0)->Arg(1);

// The list moves, and everybody asks where the rows are.
void MovingList(benchmark::State& state) {
    World world;
    Node& list = *MakeList(300, "").Child("A/B/List");
    float at = 0;
    for (auto _ : state) {
        list.SetPosition({0, ++at});
        for (Node* row : list.Children())
            benchmark::DoNotOptimize(row->Position());
    }
}
BENCHMARK(MovingList);

}  // namespace
