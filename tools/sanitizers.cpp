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

// The driver holds more locks at once than the search for deadlocks can count. The random player's launches
// end as on a phone, at once, and join nobody.
extern "C" const char* __tsan_default_options() { return "detect_deadlocks=0:report_thread_leaks=0"; }

// The driver's threads end while the leak check looks at what they hold.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

// What the web library keeps for its thread.
extern "C" const char* __lsan_default_suppressions() { return "leak:libcrypto.so\n"; }

extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1"; }
