#pragma once

namespace Battle {

// Whether views are made as their plain twins, which show nothing and call back at the same times. Off in
// each new world; a headless battle switches it on before it begins.
bool UsePlainViews();
void SetUsePlainViews(bool plain);

}  // namespace Battle
