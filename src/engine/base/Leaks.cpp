// Libraries that keep some memory until the program ends, on purpose or not: nothing we could free.
// Graphics drivers are unloaded before the end, and have no name any more.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:<unknown module>\n"
           "leak:libSDL2\n"
           "leak:libfontconfig\n"
           "leak:libasound\n"
           "leak:libpulse\n"
           "leak:libdbus\n"
           "leak:libGL\n"
           "leak:libEGL\n"
           "leak:libgallium\n"
           "leak:_dri\n";
}

extern "C" const char* __lsan_default_options() {
    return "print_suppressions=0";
}

// The sanitizer misreads the thread-local data of graphics drivers, and then crashes while it looks for
// leaks.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0"
           // These three take a third of the time of a played test.
           ":detect_stack_use_after_return=0:quarantine_size_mb=64:malloc_context_size=12";
}
