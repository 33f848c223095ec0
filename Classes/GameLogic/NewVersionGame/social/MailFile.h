#pragma once
#include <map>
#include <string>
#include <vector>

#include "social/GameEmailManager.h"

// The text of the file that keeps the mails a role has read. Attachments and the receiver stay out of it.
std::string writeMails(const std::map<int, VEMailData>& mails);

// Missing fields read as 0 and empty texts. A damaged text gives a log line and no mails; `name` stands for
// it.
std::vector<VEMailData> readMails(const std::string& xml, const std::string& name);
