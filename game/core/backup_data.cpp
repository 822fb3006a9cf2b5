#include "game/core/backup_data.h"
#include "engine/base/register.h"

namespace turnsong {

REGISTER(BackupData)
REGISTER(RestoreDataResponse)

}
