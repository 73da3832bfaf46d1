#include "base/mistake.h"

#include <cstdio>
#include <cstdlib>

void mistake([[maybe_unused]] std::string_view what) {
#ifdef KESTRAVIN_CHECKED
    std::fprintf(stderr, "A mistake in the game's own code: %.*s\n", static_cast<int>(what.size()),
                 what.data());
    std::abort();
#endif
}
