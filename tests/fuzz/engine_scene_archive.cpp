#include "engine/base/log.h"
#include "engine/base/service.h"
#include "engine/scene/template.h"
#include "engine/store/archive.h"
#include "engine/store/text_asset.h"

using namespace engine;

// Whatever a server sends must be refused or open as an archive, in which single items may be unreadable.
extern "C" int LLVMFuzzerTestOneInput(const char* bytes, std::size_t size) {
    static Log log;
    static const Provide<Log> providedLog(log);
    static Resources resources({});
    static const Provide<Resources> provided(resources);
    static const TemporaryFolder folder;
    Files(folder).Write("sent", {bytes, size});
    if (const auto archive = Archive::Open(folder / "sent"))
        for (const std::string& name : archive->Names()) {
            archive->Find<TextAsset>(name.substr(0, name.rfind('.')));
            archive->Find<Template>(name.substr(0, name.rfind('.')));
        }
    return 0;
}
