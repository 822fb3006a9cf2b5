#include "game/ads/banners/banner_ads.h"
#include "engine/base/register.h"

namespace turnsong {
REGISTER(BannerAds)
}
