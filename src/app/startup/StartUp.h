#pragma once
#include "engine/Routine.h"

/// The parts of the start that the title shares with the developers' scenes, in the order in which they are
/// needed. Each deals with its own failures, and ends only when it has succeeded.
namespace StartUp {
/// Fills tables and texts with what the device has. Gives their versions, for the log-in.
std::string LoadLocalTables();

/// After the log-in at the social platform. It also sees to accounts that are banned, about to be deleted, or
/// were last used elsewhere.
Routine LoginToGameServiceServer(std::string inStaticsVersions, bool reInit);
/// Fetches the texts of the player's language unless the device has them.
Routine Co_UpdateLocale();
/// What can't be had changes nothing: the texts of the last time, or of the package, stay.
Routine LoadLocaleFromRemote(std::string inNewLocaleURL);
/// Opens what the device remembers of this player.
void ProcSaveLocalData();
/// Drops the rows that are for other builds, stores and languages.
void CollectStaticData();
/// All of the above without a button to press, for a tool that needs the tables and the texts.
Routine Co_LogInUnasked();

/// The map, the scripts, the table of sounds: what is missing or damaged.
Routine Co_DownloadDataFiles();
/// All that the server knows of the player, in place of what the model held.
Routine Co_PullUserModel();
/// What is missing or damaged, behind a popup.
Routine Co_DownloadBundles();
Routine Co_LoadSounds();
} // namespace StartUp
