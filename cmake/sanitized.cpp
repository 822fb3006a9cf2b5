// Linked into every program that is built with the sanitizers.

// Keeps libraries loaded. Unloading one would lose its pointers to memory that it allocated once and never frees, and
// the leak check would blame the program.
extern "C" int dlclose(void*) { return 0; }

// Known leaks in libraries:
// - libdbus: SDL opens it; without a session bus it never frees what it read.
// - argz_add_sep: the C library never frees the list of folders from LOCPATH.
// - libfontconfig: could be shut down, but not while the library that draws the window's title bar still uses it.
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus\nleak:argz_add_sep\nleak:libfontconfig"; }
