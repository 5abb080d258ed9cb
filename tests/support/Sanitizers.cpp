// Read by the leak checker when a test program starts. Graphics drivers are unloaded before it looks, so what they
// keep seems to come from nowhere; code of the game always has a module.
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_options();

const char* __lsan_default_suppressions() {
    return "leak:<unknown module>\n";
}
const char* __lsan_default_options() {
    return "print_suppressions=0";
}
