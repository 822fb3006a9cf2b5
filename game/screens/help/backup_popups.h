#pragma once
#include "game/screens/help/request_panel.h"

namespace turnsong {

// Moves the player's progress to the cloud, and shows the id that the player needs to restore it.
class BackupGameDataPopup : public RequestPanel {
public:
    Ref<Label> backupDataId; // set in the template

    void Show();
    void OnBackupDataButtonClicked();
    void OnCopyIdButtonClicked();

private:
    void Backup();

    FIELDS(BackupGameDataPopup, RequestPanel, backupDataId)
    OPERATIONS(Show, OnBackupDataButtonClicked, OnCopyIdButtonClicked)
};

// Restores the progress that is stored in the cloud under an id.
class RestoreGameDataPopup : public RequestPanel {
public:
    // set in the template
    Ref<TextField> backupDataId;
    Ref<Button> restoreButton;

    void Show();
    void OnPasteButtonClicked();
    void OnRestoreDataButtonClicked();

protected:
    void Start() override;

private:
    void OnBackupDataIdChanged();

    FIELDS(RestoreGameDataPopup, RequestPanel, backupDataId, restoreButton)
    OPERATIONS(Show, OnPasteButtonClicked, OnRestoreDataButtonClicked)
};

}
