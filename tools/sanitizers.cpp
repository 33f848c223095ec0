// Linked into every program of a sanitizer build. Drawing drivers leave a little memory to the system when
// the program ends. Once they are unloaded the leak check can't tell whose it is, so they stay loaded.
extern "C" __attribute__((visibility("default"))) int dlclose(void*) { return 0; }

// The libraries below, the drawing driver among them, are not built with the thread sanitizer, which can't
// see how they lock.
extern "C" const char* __tsan_default_suppressions() {
    return "called_from_lib:libcairo.so.2\n"
           "called_from_lib:libpixman-1.so.0\n"
           "called_from_lib:swrast_dri.so\n";
}
