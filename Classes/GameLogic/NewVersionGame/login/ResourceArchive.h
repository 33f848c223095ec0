#pragma once
#include "login/ResourceUpdate.h"

// Puts the files of the zip archive into the folder, in place of older ones of the same names. All of them
// are written beside it first: an archive that is damaged, or that names a file elsewhere, changes nothing.
ResourceUpdate::Result unpackResources(const std::string& archive, const std::string& folder,
                                       const std::atomic<bool>& givenUp);
