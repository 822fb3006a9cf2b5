#pragma once
#include <string>

namespace turnsong::UrlUtils {

// Turns a local path into a URL. File URLs stay as they are.
inline std::string ToFileUrl(const std::string& pathOrAddress) {
    const bool isAddress = pathOrAddress.starts_with("file") || pathOrAddress.starts_with("jar:file");
    return isAddress ? pathOrAddress : "file://" + pathOrAddress;
}

}
