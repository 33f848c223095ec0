/*
 * Tests file lookup and writing, the settings saved as settings.json, and the encryption of
 * secrets. Search paths, writable path, settings and key source are shared by the whole process,
 * so the tests set up what they need first. A new TestFolder gives the settings a fresh place,
 * which lets one test play several runs of the program: flush, take the file's content, and put it
 * into the next folder.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/settings/Secrets.h"
#include "engine/settings/Settings.h"
#include "TestFolder.h"

namespace files = engine::files;
namespace settings = engine::settings;

TEST(Files, FirstFolderWinsAndNamesStayInside) {
    TestFolder folder;
    ASSERT_TRUE(files::writeFile(folder.path + "old/ui/a.json", "old"));
    ASSERT_TRUE(files::writeFile(folder.path + "secret", "s"));
    files::setSearchPaths({folder.path + "new", folder.path + "old"});
    EXPECT_EQ(files::read("ui/a.json"), "old");

    // An update lays a newer file before the one that has been found already.
    ASSERT_TRUE(files::writeFile(folder.path + "new/ui/a.json", "new"));
    EXPECT_EQ(files::read("ui/a.json"), "new");
    // The folder is in the list already, so it moves to the front instead of being added twice,
    // and the count stays 2.
    files::addSearchPath(folder.path + "old", true);
    EXPECT_EQ(files::read("ui/a.json"), "old");
    EXPECT_EQ(files::searchPaths().size(), 2u);

    // The file secret does exist one level above the search folders, so the names with dots would
    // find it if they were simply joined to a folder.
    for (std::string name : {"", "ui", "../secret", "ui/../../secret", "ui/..", "missing"}) {
        EXPECT_FALSE(files::exists(name)) << name;
        EXPECT_FALSE(files::read(name)) << name;
    }
    EXPECT_FALSE(files::exists(folder.path + "secret"));
}

TEST(Files, WritingReplacesWholeFilesOrNothing) {
    TestFolder folder;
    std::string path = folder.path + "save";
    std::string bytes("\0\xFF\n", 3);
    ASSERT_TRUE(files::writeFile(path, "before"));
    ASSERT_TRUE(files::writeFile(path, bytes));
    EXPECT_EQ(files::readFile(path), bytes);
    // The parent of this path is a file, so no folder can be made for it.
    EXPECT_FALSE(files::writeFile(path + "/below", "x"));
    ASSERT_TRUE(files::createFolder(folder.path + "taken/by/folder"));
    EXPECT_FALSE(files::writeFile(folder.path + "taken", "x"));
    EXPECT_TRUE(files::removeFolder(folder.path + "taken"));
    // A folder that is already gone counts as removed.
    EXPECT_TRUE(files::removeFolder(folder.path + "taken"));
    auto left = std::filesystem::directory_iterator(folder.path);
    EXPECT_EQ(std::distance(begin(left), end(left)), 1) << "something was left beside the file";
}

TEST(Settings, SurviveTheRunWithTheirKinds) {
    TestFolder folder;
    // Quotes, control characters, a backslash and a byte that isn't valid UTF-8 have to come back
    // unchanged, both as a value and as a key.
    std::string awkward = "\"引号\"\n\t\\ \xFF";
    settings::setBool("MusicSwitch", true);
    settings::setInt("BossValue", -5);
    settings::setText("UserName_0", awkward);
    settings::setText(awkward, "12");
    EXPECT_EQ(settings::getInt("BossValue"), -5);
    ASSERT_TRUE(settings::flush());
    settings::setBool("MusicSwitch", false);  // not flushed: what is on disk must still be whole

    std::string content = files::readFile(folder.path + "settings.json").value_or("");
    // This folder has no settings file, so the defaults below show that nothing stays in memory
    // from the run before.
    TestFolder next;
    EXPECT_FALSE(settings::getBool("MusicSwitch"));
    EXPECT_EQ(settings::getInt("BossValue"), 0);
    EXPECT_EQ(settings::getText("UserName_0"), "");

    TestFolder later;
    ASSERT_TRUE(files::writeFile(later.path + "settings.json", content));
    EXPECT_TRUE(settings::getBool("MusicSwitch"));
    EXPECT_EQ(settings::getInt("BossValue"), -5);
    EXPECT_EQ(settings::getText("UserName_0"), awkward);
    EXPECT_EQ(settings::getText(awkward), "12");
}

TEST(Settings, FlushTellsWhetherAllIsOnDisk) {
    TestFolder folder;
    ASSERT_TRUE(files::writeFile(folder.path + "settings.json", "{ \"cut"));
    EXPECT_EQ(settings::getInt("a"), 0);
    settings::setInt("a", 1);
    // A folder that bears the file's name makes saving impossible once the writable path leads
    // here; until then flush still succeeds.
    ASSERT_TRUE(files::createFolder(folder.path + "blocked/settings.json"));
    EXPECT_TRUE(settings::flush());

    files::setWritablePath(folder.path + "blocked");
    settings::setInt("a", 2);
    EXPECT_FALSE(settings::flush());
    // A failed flush must not count the change as saved, or this second call would report success
    // with the 2 still missing on disk.
    EXPECT_FALSE(settings::flush());
    ASSERT_TRUE(files::removeFolder(folder.path + "blocked/settings.json"));
    settings::setInt("b", 3);
    EXPECT_TRUE(settings::flush());
    std::string content = files::readFile(folder.path + "blocked/settings.json").value_or("");
    EXPECT_NE(content.find("\"a\": 2"), std::string::npos) << content;
}

TEST(Settings, OfADamagedFileAreKept) {
    TestFolder folder;
    for (const char* key : {"UserName_0", "UserName_1", "UserName_2"})
        settings::setText(key, "關羽, \"雲長\"");
    ASSERT_TRUE(settings::flush());
    std::string damaged = files::readFile(folder.path + "settings.json").value_or("");
    damaged.erase(damaged.size() - 5);
    // Puts a zero byte right after the key UserName_1, on top of the end that was cut off. What
    // stands before the damage must still be read, and the damaged bytes must be kept in a file of
    // their own once new settings are written.
    damaged[damaged.find("_1") + 2] = '\0';

    TestFolder later;
    ASSERT_TRUE(files::writeFile(later.path + "settings.json", damaged));
    EXPECT_EQ(settings::getText("UserName_0"), "關羽, \"雲長\"");
    settings::setInt("a", 1);
    ASSERT_TRUE(settings::flush());
    EXPECT_NE(files::readFile(later.path + "settings.json").value_or("").find("UserName_0"),
              std::string::npos);
    EXPECT_EQ(files::readFile(later.path + "settings.json.damaged"), damaged);
}

TEST(Settings, OfAnotherUserStayAsTheyAre) {
    TestFolder folder;
    const std::string file = folder.path + "settings.json";
    ASSERT_TRUE(files::writeFile(file, "{\"a\": 1}"));
    chmod(file.c_str(), 0);
    // Anyone may replace files in this folder, so the folder's rights can't be what makes the
    // flush fail.
    chmod(folder.path.c_str(), 0777);
    const uid_t self = getuid();
    constexpr uid_t nobody = 65534;
    if (self == 0) {  // root may read everything
        // The saved user id stays 0, which is what allows the switch back to root below.
        ASSERT_EQ(setresuid(nobody, nobody, 0), 0);
    }
    settings::setInt("b", 2);
    // Kept in a variable so that root is restored before the result is checked.
    const bool written = settings::flush();
    if (self == 0) {
        ASSERT_EQ(setresuid(0, 0, 0), 0);
    }
    EXPECT_FALSE(written);
    chmod(file.c_str(), 0600);
    EXPECT_EQ(files::readFile(file), "{\"a\": 1}");
}

TEST(Secrets, OnlyThisDeviceReadsThem) {
    // The source is a function that returns its own copy of the key, so a later call changes the
    // key for both directions.
    auto keyIs = [](std::string key) { engine::setSecretKeySource([key] { return key; }); };
    keyIs("device");
    std::string stored = engine::encryptSecret("密码 123");
    EXPECT_EQ(engine::decryptSecret(stored), "密码 123");
    EXPECT_EQ(stored.find("123"), std::string::npos);
    // The same secret encrypts differently each time, so equal secrets can't be told from their
    // stored form.
    EXPECT_NE(engine::encryptSecret("密码 123"), stored);
    EXPECT_EQ(engine::decryptSecret(engine::encryptSecret("")), "");

    for (size_t at = 0; at < stored.size() - 2; ++at) {  // the last letters may hold spare bits
        std::string changed = stored;
        // Picks a letter that differs from the one present, so the text really changes at each
        // position. Cutting the text off there must fail too.
        changed[at] = changed[at] == 'A' ? 'B' : 'A';
        EXPECT_FALSE(engine::decryptSecret(changed)) << at;
        EXPECT_FALSE(at > 0 && engine::decryptSecret(stored.substr(0, at))) << at;
    }
    EXPECT_FALSE(engine::decryptSecret("plain from an older version"));
    keyIs("another");
    EXPECT_FALSE(engine::decryptSecret(stored));
    keyIs("");
    EXPECT_EQ(engine::encryptSecret("never in clear"), "");
    EXPECT_FALSE(engine::decryptSecret(stored));
}
