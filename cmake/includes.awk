# Tells each #include of a room that leads to one it doesn't use. It is given the list that cmake/rooms.cmake writes:
#     room NAME    knows FOLDER OF A ROOM    uses FOLDER OF A ROOM    reads SOURCE

BEGIN {
    while ((getline < ARGV[1]) > 0) {
        if ($1 == "room") room = $2
        if ($1 == "knows") isRoom[$2] = 1
        if ($1 == "uses") isUsed[$2] = 1
        if ($1 == "reads") ARGV[++ARGC - 1] = $2
    }
    ARGV[1] = ""
}

/^#include "/ {
    folder = $2
    gsub(/"/, "", folder)
    while (sub(/\/[^\/]*$/, "", folder) && !(folder in isRoom)) {}
    if (!(folder in isRoom) || folder in isUsed) next
    print FILENAME ":" FNR ": " room " doesn't use " folder "/. The line in its CMakeLists.txt names what it uses," \
        " and game/README.md the order of the rooms."
    isWrong = 1
}

END { exit isWrong }
