# Reports each #include of a header from a module that the including module doesn't use. The first argument is a list
# written by cmake/modules.cmake:
#     module NAME    known FOLDER_OF_A_MODULE    used FOLDER_OF_A_MODULE    source FILE_TO_CHECK

BEGIN {
    while ((getline < ARGV[1]) > 0) {
        if ($1 == "module") module = $2
        if ($1 == "known") isModule[$2] = 1
        if ($1 == "used") isUsed[$2] = 1
        if ($1 == "source") ARGV[++ARGC - 1] = $2
    }
    ARGV[1] = ""
}

/^#include "/ {
    folder = $2
    gsub(/"/, "", folder)
    while (sub(/\/[^\/]*$/, "", folder) && !(folder in isModule)) {}
    if (!(folder in isModule) || folder in isUsed) next
    print FILENAME ":" FNR ": error: " module " may not include headers from " folder "/. Add that module to USES in" \
        " its CMakeLists.txt, if the order in game/README.md allows it."
    isWrong = 1
}

END { exit isWrong }
