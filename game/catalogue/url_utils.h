#pragma once
#include <string>

namespace turnsong::UrlUtils {

// A local path as an address; what is one already stays.
inline std::string ToFileUrl(const std::string& pathOrAddress) {
    const bool isAddress = pathOrAddress.starts_with("file") || pathOrAddress.starts_with("jar:file");
    return isAddress ? pathOrAddress : "file://" + pathOrAddress;
}

}
