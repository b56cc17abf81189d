#pragma once

#include "assets/BuiltSets.h"
#include "engine/base/Content.h"
#include "tests/TempFolder.h"

// A device that has all tables, banks and bundles of the shared sets, for tests without the client. The
// test's World must be there before it.
struct FilledCache : TempFolder {
    FilledCache() {
        engine::Content::SetRoots({BUILT_CONTENT, "content"});
        N7::Download::BuiltSets::LinkIntoCache();
    }
};
