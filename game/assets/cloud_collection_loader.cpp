#include "game/assets/cloud_collection_loader.h"
#include "game/assets/file_downloader_client.h"
#include "game/services/cloud/application_client.h"

namespace turnsong {

void CloudCollectionLoader::DeleteDownloadedFile(const ICloudAsset& item) {
    ApplicationClient::Get<IFileDownloaderClient>().DeleteFile(item.CloudAssetUrl());
}

}
