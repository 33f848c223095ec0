/*
 * Tests how an archive of resources is unpacked into the package folder, and how the login screens
 * offer, fetch and use it. The Unpacking tests call unpackResources on an archive written beside
 * that folder and then compare the folder tree with an expected map, so a stray or half-finished
 * file shows as well as a wrong one. The Update tests go through the practice server and watch
 * labels and buttons while a worker does the fetching. There a hold or a cut must be ordered
 * before the tap that starts the download.
 */
#include <signal.h>
#include <sys/resource.h>

#include <filesystem>
#include <map>

#include "Camera.h"
#include "core/text/ConfigText.h"
#include "login/ResourceArchive.h"
#include "login_stage.h"
#include "zip_archive.h"

using namespace engine;
using Result = ResourceUpdate::Result;

namespace {

using Content = std::map<std::string, std::string>;

// Maps the path of a file, relative to the folder, to its content. Folders are not in the map, so
// an empty one left behind makes no difference to a comparison.
Content contentOf(const std::string& folder) {
    Content files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file()) {
            files[entry.path().lexically_relative(folder)] = files::readFile(entry.path()).value();
        }
    }
    return files;
}

// A folder with the resources of an earlier update.
class Unpacking : public testing::Test {
  protected:
    Unpacking() { files::writeFile(package + "/ui/old.json", "old"); }
    // The archive lies beside the package folder and is removed afterwards, so
    // contentOf(folder.path) sees just what the unpacking has left, also outside the package.
    Result unpack(const std::string& archive) {
        files::writeFile(folder.path + "new.zip", archive);
        Result result = unpackResources(folder.path + "new.zip", package, false);
        std::filesystem::remove(folder.path + "new.zip");
        return result;
    }

    // Has to stand before package: members are made in the order of their declaration, and package
    // takes its path from this one.
    TestFolder folder;
    std::string package = folder.path + "package";
};

}  // namespace

TEST_F(Unpacking, PutsNewFilesBesideAndOverOldOnes) {
    // A folder entry, a file that replaces an old one, a file whose folders have no entry, and an
    // empty file.
    EXPECT_EQ(
        unpack(ZipArchive({{"ui/"}, {"ui/old.json", "newer"}, {"a/b/c.txt", "no folder of its own"}, {"e"}})
                   .bytes()),
        Result::done);
    EXPECT_EQ(contentOf(folder.path), (Content{{"package/ui/old.json", "newer"},
                                               {"package/a/b/c.txt", "no folder of its own"},
                                               {"package/e", ""}}));
}

TEST_F(Unpacking, RefusesABadArchiveAsAWhole) {
    // Comes first in the archives built below and would replace old.json. Finding "old" there
    // afterwards proves that nothing is put in place before the whole archive has been accepted.
    ZipArchive::Entry good{"ui/old.json", "newer"};
    // The archive has 5207 bytes: 5079 of files, 106 of index and 22 of end record. Half of it
    // stops at byte 2603, within the content of big; without its last 10 bytes just the end record
    // is broken.
    std::string cut = ZipArchive({good, {"big", std::string(5000, 'x')}}).bytes();
    // The numbers after a content are mode, surplus size and checksum error: "four" with 3 claims
    // 7 bytes where there are 4, and a final 1 spoils the checksum. The name with a zero byte is
    // given its length, or it would end at the zero.
    const std::pair<const char*, std::string> archives[] = {
        {"above", ZipArchive({good, {"../outside", "x"}}).bytes()},
        {"above, later", ZipArchive({good, {"ui/../../outside", "x"}}).bytes()},
        {"absolute", ZipArchive({good, {folder.path + "outside", "x"}}).bytes()},
        {"backslash", ZipArchive({good, {"..\\outside", "x"}}).bytes()},
        {"drive", ZipArchive({good, {"C:outside", "x"}}).bytes()},
        {"name of 600", ZipArchive({good, {std::string(600, 'n'), "x"}}).bytes()},
        {"name of 300", ZipArchive({good, {std::string(300, 'n'), "x"}}).bytes()},
        {"name with an end inside", ZipArchive({good, {std::string("a\0b", 3), "x"}}).bytes()},
        {"no name", ZipArchive({good, {"", "x"}}).bytes()},
        {"link", ZipArchive({good, {"link", "/etc", 0120777}}).bytes()},
        {"file for a folder", ZipArchive({good, {"ui", "x"}}).bytes()},
        {"wrong size", ZipArchive({good, {"big", "four", 0, 3}}).bytes()},
        {"wrong content", ZipArchive({good, {"big", "four", 0, 0, 1}}).bytes()},
        {"cut", cut.substr(0, cut.size() / 2)},
        {"cut at the end", cut.substr(0, cut.size() - 10)},
        {"no archive", "<html>not found</html>"},
        {"nothing", ""},
    };
    for (const auto& [what, archive] : archives) {
        // Which failure is reported is left open here; what counts is that it isn't done and that
        // the folder is untouched.
        EXPECT_NE(unpack(archive), Result::done) << what;
        EXPECT_EQ(contentOf(folder.path), (Content{{"package/ui/old.json", "old"}})) << what;
    }
}

TEST_F(Unpacking, CallsANameThatComesTwiceDamage) {
    // The second entry must not simply win over the first.
    EXPECT_EQ(unpack(ZipArchive({{"a", "x"}, {"a", "y"}}).bytes()), Result::damaged);
    // Here a would have to be a file and a folder at once.
    EXPECT_EQ(unpack(ZipArchive({{"a", "x"}, {"a/b", "y"}}).bytes()), Result::damaged);
}

// A full disk is imitated by a limit on the size of a file: big needs 200,000 bytes and gets
// 100,000.
TEST_F(Unpacking, ThatFindsNoRoomLeavesEverythingAsItWas) {
    std::string archive = ZipArchive({{"ui/old.json", "newer"}, {"big", std::string(200'000, 'x')}}).bytes();
    // Written before the limit is set, as the archive itself is larger than the limit. For that
    // reason unpack(), which writes it too, can't be used here.
    files::writeFile(folder.path + "new.zip", archive);
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    // Just the soft limit is lowered. The hard one stays, so that the old value can be set again
    // without special rights.
    rlimit small{100'000, before.rlim_max};
    // Crossing the limit raises SIGXFSZ, which by default ends the process. Ignored, it lets the
    // write fail with an error that the unpacking can report.
    auto handler = signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &small);
    Result result = unpackResources(folder.path + "new.zip", package, false);
    // Limit and handler hold for the whole process, so they are put back before the first check
    // can leave the test.
    setrlimit(RLIMIT_FSIZE, &before);
    signal(SIGXFSZ, handler);
    EXPECT_EQ(result, Result::noRoom);
    std::filesystem::remove(folder.path + "new.zip");
    EXPECT_EQ(contentOf(folder.path), (Content{{"package/ui/old.json", "old"}}));
}

TEST_F(Unpacking, LeavesRoomForWhatTheGameSaves) {
    // Builds an archive that claims to need the free room but for a million bytes. The contents
    // are empty and the sizes are mere claims, so it stays small itself. A size has 32 bits in the
    // archive, hence the pieces: a claim of 9,000,000,000 becomes 4, 4 and 1 thousand million.
    const auto allButAMegabyte = [this] {
        std::vector<ZipArchive::Entry> entries;
        uintmax_t left = std::filesystem::space(folder.path).available - 1'000'000;
        while (left > 0) {
            const auto size = static_cast<uint32_t>(std::min<uintmax_t>(left, 4'000'000'000));
            entries.push_back({"big" + std::to_string(left), "", 0, size});
            left -= size;
        }
        return ZipArchive(entries).bytes();
    };
    // The machine may win room in between.
    Result result = unpack(allButAMegabyte());
    // The lambda measures the free room anew for each further try.
    for (int tries = 0; tries < 5 && result != Result::noRoom; ++tries) result = unpack(allButAMegabyte());
    EXPECT_EQ(result, Result::noRoom);
    EXPECT_EQ(contentOf(folder.path), (Content{{"package/ui/old.json", "old"}}));
}

// ---- From the server to the screen

namespace {

class Update : public LoginStage {
  protected:
    Update() {
        Application::launch();  // reads the texts that are there before the tables
        director::replaceScene(FianalLoginScene::scene());
        director::step(0);
        // The tests call checkUpdate themselves, after they have told the server how to behave;
        // the timer could come before that.
        scene()->stopTimer("checkUpdate");
        server.order("version 1.0.9#7");
        // The offered file replaces the layout of the tap-to-start screen. Label_New exists in
        // this layout, so finding it on the screen shows that the new file is in use.
        offer({{"ui/NewVersionLogin/FinalLoginClickLayer.json",
                R"({"size": [9, 9], "widgets": [["Label_New", "label", 0, 0, "new"]]})"}});
    }
    // A later offer overwrites the earlier file, so a test can change the archive between two
    // downloads.
    void offer(std::vector<ZipArchive::Entry> entries) {
        files::writeFile(folder.path + "offered.zip", ZipArchive(std::move(entries)).bytes());
        server.order("archive file " + folder.path + "offered.zip");
    }
    bool shows(const char* widget) {
        return comes([=] { return find(widget) && inspect::isTouchable(*find(widget)); });
    }
    // The worker's time is real; the game stands still meanwhile.
    static bool workerBrings(const std::function<bool()>& what) {
        // Waits up to 20 real seconds. A turn sleeps at least a millisecond and moves the game by
        // one, so the screens take in what the worker brings while game time doesn't outrun real
        // time.
        auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!what() && std::chrono::steady_clock::now() < limit) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            director::step(0.001f);
        }
        // Asked once more, so that a result in the last moment still counts.
        return what();
    }
    bool workEndsWith(const char* widget) {
        // First the worker must have finished, then the screen gets its time to follow.
        return workerBrings([=] { return !ResourceUpdate::isAnyWorking(); }) &&
               comes([=] { return find(widget); });
    }
    static std::string installed() { return settings::getText("current-version-code"); }
};

}  // namespace

TEST_F(Update, IsUsedAtTheNextLookUpAndNotOfferedAgain) {
    scene()->checkUpdate();
    ASSERT_TRUE(shows("Button_UpdateAtOnce"));
    EXPECT_NE(text("Label_LatestVersion").find("1.0.9#7"), std::string::npos);
    server.order("on package.zip half");
    tap("Button_UpdateAtOnce");
    // With half of the archive held back, the label must be caught above 0 and at no more than 50.
    EXPECT_TRUE(workerBrings([] {
        int percent = std::atoi(text("Label_UpdatePercent").c_str());
        return percent > 0 && percent <= 50;
    }));
    // The version is written down after the unpacking and not before, or a broken download would
    // count as installed.
    EXPECT_EQ(installed(), "");
    server.order("release package.zip");
    ASSERT_TRUE(workEndsWith("Label_New"));
    EXPECT_EQ(installed(), "1.0.9#7");
    // Neither the archive nor a temporary file stays in the package.
    EXPECT_EQ(contentOf(folder.path + "package").size(), 1u);

    // The layer is taken away so that a Label_New found afterwards can come from the second
    // look-up alone. That one meets the version already installed and goes straight to the tap to
    // start.
    GamePlayer::GetPlayer()->GetRegisterLayer("FinalClickEnterGame")->removeFromParent();
    scene()->checkUpdate();
    EXPECT_TRUE(comes([] { return find("Label_New"); }));
}

TEST_F(Update, ThatFailsCanBeTriedAgainOrLeftAlone) {
    scene()->checkUpdate();
    ASSERT_TRUE(shows("Button_UpdateAtOnce"));
    server.order("on package.zip cut");
    tap("Button_UpdateAtOnce");
    ASSERT_TRUE(workEndsWith("NewUpdateErrorLayer"));
    // Kept for comparison: a broken connection and a bad archive must not be told in the same
    // words.
    std::string connection = text("NewUpdateErrorLayer/Label_Info");
    run(0.3);
    Camera().shoot("update-failed");
    EXPECT_EQ(connection, configText("ConnectFail"));

    // An entry that leads out of the package gets the archive refused after a complete download.
    offer({{"../outside", "x"}});
    ASSERT_TRUE(shows("Button_Reconnect"));
    tap("Button_Reconnect");
    // Trying again starts with the look-up of the version, so the update is offered anew before it
    // is fetched.
    ASSERT_TRUE(shows("Button_UpdateAtOnce"));
    tap("Button_UpdateAtOnce");
    ASSERT_TRUE(workEndsWith("NewUpdateErrorLayer"));
    EXPECT_NE(text("NewUpdateErrorLayer/Label_Info"), connection);
    EXPECT_EQ(installed(), "");

    ASSERT_TRUE(shows("Button_GoOn"));
    // Going on without the update leads to the tap to start, with no version written down.
    tap("Button_GoOn");
    EXPECT_TRUE(shows("Panel_ClickScreen"));
    EXPECT_TRUE(find("ImageView_ClickScreenEnter"));
    run(1);
    Camera().shoot("tap-to-start");
}

TEST_F(Update, LooksAsItShould) {
    Camera camera;
    camera.shoot("start");
    scene()->checkUpdate();
    ASSERT_TRUE(shows("Button_UpdateAtOnce"));
    run(0.3);
    camera.shoot("update-offered");
    // The held half keeps the progress from running on while the picture is taken.
    server.order("on package.zip half");
    tap("Button_UpdateAtOnce");
    ASSERT_TRUE(workerBrings([] { return std::atoi(text("Label_UpdatePercent").c_str()) > 0; }));
    run(0.3);
    camera.shoot("update");
    server.order("version 1.0.9");
    server.order("release package.zip");
    ASSERT_TRUE(workEndsWith("Label_New"));
}

TEST_F(Update, IsLookedForAgainWhenANetworkAnswersWithItsOwnPage) {
    // Such a page is no version at all. It must lead to another try and not to the message that
    // the client is too old.
    server.order("version <html>請先登入無線網絡</html>");
    scene()->checkUpdate();
    ASSERT_TRUE(shows("Button_Reconnect"));
    EXPECT_FALSE(find("NewVersionErrorLayer"));
    server.order("version 1.0.9");
    tap("Button_Reconnect");
    EXPECT_TRUE(shows("Panel_ClickScreen"));
}

TEST_F(Update, IsNotOfferedToAClientThatIsTooOld) {
    // The parts have to be compared as numbers: as text, 1.0.10 would come before 1.0.9.
    server.order("version 1.0.10#7");
    scene()->checkUpdate();
    EXPECT_TRUE(shows("NewVersionErrorLayer/Button_Ok"));
    // Gives a wrong offer the time to appear before its absence is checked.
    run(1);
    EXPECT_FALSE(find("Button_UpdateAtOnce"));
    Camera().shoot("client-too-old");
}
