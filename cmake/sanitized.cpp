// Part of every program that is built with the sanitizers. A library that is unloaded takes with it the pointers to what
// it allocated once for good, and the leak check would blame the program. So libraries stay.
extern "C" int dlclose(void*) { return 0; }

// What others never free: with a display but no session bus, the bus library that SDL opens leaves what it read, and the C
// library leaves the folder of languages that LOCPATH names. The library of fonts could let go of them, but not while
// others still use it, who draw a window's title bar.
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus\nleak:argz_add_sep\nleak:libfontconfig"; }
