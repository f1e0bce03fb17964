// The leak checker guesses where the thread-local blocks of libraries loaded at run time lie, such as the graphics
// driver's, and now and then crashes on a wrong guess. It finds them through the loader's own pointers anyway.
// Each program needs this itself: a shared library's copy gives way to the checker's own.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
