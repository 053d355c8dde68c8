// The leak check of the test build looks at our own memory. What system libraries keep until the process ends
// is not ours to free.

// A driver that was unloaded leaves call stacks without names, which no suppression can match: keep them all
// loaded.
extern "C" int dlclose(void*) { return 0; }

extern "C" const char* __lsan_default_suppressions() {
    return "leak:_dri.so\n"
           "leak:libjack.so\n";
}

// The leak check guesses where thread-local memory of libraries loaded later lies, and with the drawing driver it now
// and then guesses wrong and dies. Nothing of ours lies there.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0:abort_on_error=1"; }
extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1:abort_on_error=1"; }
