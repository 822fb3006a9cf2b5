#pragma once

// The address at which ./serve offers the packed files. It is fixed, because the catalogue contains it.
constexpr int SERVER_PORT = 8014;
constexpr char SERVER[] = "http://127.0.0.1:8014";
