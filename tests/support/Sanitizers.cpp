// Graphics drivers stay loaded until the leak checker has looked: what an unloaded one still holds has no owner left
// and would be reported.
extern "C" int dlclose(void*) noexcept {
    return 0;
}
