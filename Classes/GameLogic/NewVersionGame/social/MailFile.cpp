/*
 * Converts mails between the map GameEmailManager keeps and XML text; opening and saving the file
 * is left to the callers. Both directions go through forEachField, so one list fixes the element
 * names and their order for writing and reading alike. The overloads of put and take pick the
 * conversion by the type of each field.
 */
#include "social/MailFile.h"

#include <tinyxml2.h>

#include "data/Cells.h"
#include "engine/base/Log.h"
#include "enm/Enm.pb.h"

namespace {

// Each field of a mail and its element, in the order of the file.
template <class Mail, class Action>
void forEachField(Mail& mail, Action action) {
    action("EmailID", mail.id);
    action("EmailType", mail.type);
    action("SenderId", mail.sendRoleId);
    action("SenderName", mail.sendRoleName);
    action("EmailTitle", mail.title);
    action("EmailCont", mail.content);
    action("createTime", mail.createTimeSec);
}

void put(tinyxml2::XMLElement* element, int value) { element->SetText(value); }
void put(tinyxml2::XMLElement* element, const std::string& value) { element->SetText(value.c_str()); }
void take(const char* text, int& value) { value = strtoi(text); }
// GetText gives null for an empty element as well as for a missing one, and a std::string must not
// be assigned from null.
void take(const char* text, std::string& value) { value = text ? text : ""; }

}  // namespace

std::string writeMails(const std::map<int, VEMailData>& mails) {
    tinyxml2::XMLDocument document;
    tinyxml2::XMLElement* root = document.NewElement("EmailData");
    document.InsertEndChild(root);
    for (const auto& [id, mail] : mails) {
        // Only read mails are written, which is why readMails can mark every row as read without a
        // status element.
        if (mail.status == EMailStatus_Unread) continue;
        tinyxml2::XMLElement* row = root->InsertNewChildElement("EmailItem");
        forEachField(
            mail, [=](const char* name, const auto& value) { put(row->InsertNewChildElement(name), value); });
    }
    tinyxml2::XMLPrinter printer;
    document.Print(&printer);
    return printer.CStr();
}

std::vector<VEMailData> readMails(const std::string& xml, const std::string& name) {
    std::vector<VEMailData> mails;
    tinyxml2::XMLDocument document;
    if (document.Parse(xml.data(), xml.size()) != tinyxml2::XML_SUCCESS || !document.RootElement()) {
        LOG_WARNING("%s is damaged, line %d: %s", name.c_str(), document.ErrorLineNum(),
                    document.ErrorName());
        return mails;
    }
    const tinyxml2::XMLElement* row = document.RootElement()->FirstChildElement("EmailItem");
    for (; row; row = row->NextSiblingElement()) {
        // The reference holds only until the next emplace_back may move the vector's elements, so
        // the mail is filled within this turn of the loop.
        VEMailData& mail = mails.emplace_back();
        mail.status = EMailStatus_Read;
        forEachField(mail, [=](const char* field, auto& value) {
            const tinyxml2::XMLElement* element = row->FirstChildElement(field);
            take(element ? element->GetText() : nullptr, value);
        });
    }
    LOG_INFO("load XML file %s success", name.c_str());
    return mails;
}
