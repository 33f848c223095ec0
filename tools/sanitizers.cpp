// Linked into every program of a sanitizer build. Drawing drivers leave a little memory to the system when the
// program ends. Once they are unloaded the leak check can't tell whose it is, so they stay loaded.
extern "C" __attribute__((visibility("default"))) int dlclose(void*) { return 0; }
