// Libraries that keep some memory until the program ends, on purpose or not: nothing we could free.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libSDL2\nleak:libfontconfig\nleak:libasound\nleak:libpulse\nleak:libdbus\nleak:libGL\nleak:_dri\n";
}
