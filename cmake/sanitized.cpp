// Part of every program that is built with the sanitizers. A library that is unloaded takes with it the pointers to what
// it allocated once for good, and the leak check would blame the program. So libraries stay.
extern "C" int dlclose(void*) { return 0; }

// With a display but no session bus, the bus library that SDL opens leaves what it read.
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus"; }
