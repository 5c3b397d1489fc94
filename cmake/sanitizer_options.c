/* What the address sanitizer is told in every program, however it is started; ASAN_OPTIONS can add to it.
 *
 * When a thread first uses a variable of its own in a library that was loaded late (a graphics driver), the sanitizer
 * guesses by that memory's address whether an older C library's size stands before it. One time in 256 it guesses wrongly,
 * and the search for leaks at the program's end reads whatever is there as addresses, and crashes. Without the guess it
 * finds the same leaks: this C library keeps no such size.
 *
 * Memory that is free isn't given back to the system, from which the next page fault would take it again. */
const char* __asan_default_options(void);
const char* __asan_default_options(void) { return "intercept_tls_get_addr=0:allocator_release_to_os_interval_ms=-1"; }
