// Settings of the address sanitizer, in builds that have it.
#ifdef __SANITIZE_ADDRESS__
// The leak check of g++ 12 misreads the thread storage of libraries loaded at run time, such as the graphics
// driver, and crashes at the end of some runs.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
#endif
