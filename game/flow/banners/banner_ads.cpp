#include "game/flow/banners/banner_ads.h"
#include "engine/base/register.h"

namespace turnsong {
REGISTER(BannerAds)
}
