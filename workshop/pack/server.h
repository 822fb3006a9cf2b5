#pragma once

// Where ./serve offers what was packed. It is always the same, because catalogues tell it to players.
constexpr int SERVER_PORT = 8014;
constexpr char SERVER[] = "http://127.0.0.1:8014";
