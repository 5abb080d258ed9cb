// Graphics drivers stay loaded until the leak checker has looked: what an unloaded one still holds has no owner left
// and would be reported.
extern "C" int dlclose(void*) noexcept {
    return 0;
}

// The leak checker guesses where drivers keep their values for each thread, and a wrong guess ends it.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}

// Mesa itself leaks: a little for each shader that it compiles for the first time, and at the end its display.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libgallium\nleak:libEGL_mesa";
}
