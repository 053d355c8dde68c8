// The leak check of the test build looks at our own memory. What system libraries keep until the process ends
// is not ours to free.

#include <sys/ptrace.h>

#include <cerrno>
#include <cstdio>

// The leak check looks at our memory by ptrace. Strict containers forbid that, and it would die.
extern "C" int __lsan_is_turned_off() {
    ptrace(PTRACE_ATTACH, 0, nullptr, nullptr);
    if (errno == ESRCH) return 0;  // allowed, though there is no process 0
    std::fputs("Leaks aren't looked for: ptrace is forbidden here\n", stderr);
    return 1;
}

// A driver that was unloaded leaves call stacks without names, which no suppression can match: keep them all
// loaded.
extern "C" int dlclose(void*) { return 0; }

extern "C" const char* __lsan_default_suppressions() {
    return "leak:_dri.so\n"
           "leak:libdbus-1.so\n"
           "leak:libgallium\n"
           "leak:libjack.so\n";
}

// The leak check guesses where thread-local memory of libraries loaded later lies, and with the drawing driver it now
// and then guesses wrong and dies. Nothing of ours lies there.
// Freed memory is kept for a while, so that nobody uses it unseen: 32 MB of it, for a process of tests runs on every core.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0:abort_on_error=1:quarantine_size_mb=32";
}
extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1:abort_on_error=1"; }
