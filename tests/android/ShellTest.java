import com.Vandro.game.GameLibrary;
import com.Vandro.jnishare.ShareApi;
import com.support.JniShare.JniShare;
import java.io.IOException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.attribute.PosixFilePermissions;
import java.util.ArrayList;
import java.util.List;
import java.util.concurrent.Callable;
import java.util.stream.Stream;

/** Drives the game as the application's view does, and is called back as a channel's SDK is. */
public final class ShellTest {
    private static final String TEXT = "曹操 𠮷 é";
    private static final List<String> calls = new ArrayList<>();

    static native void openSurface(int width, int height);

    /** Commands as the headless shell takes them; "server" goes to the control port. */
    static native boolean play(int controlPort, String script);

    private static native boolean callServices(String writable, String text);

    private static void check(boolean good, String what) {
        if (!good) throw new AssertionError(what + ", after " + calls);
    }

    private static boolean wasKept(Path folder, String text) throws IOException {
        try (Stream<Path> files = Files.walk(folder)) {
            for (Path file : (Iterable<Path>) files.filter(Files::isRegularFile)::iterator) {
                if (new String(Files.readAllBytes(file), StandardCharsets.UTF_8).contains(text)) return true;
            }
        }
        return false;
    }

    /** The process ends with the game, so what is left to look at is looked at on the way out. */
    static void endWith(Path folder, Callable<Boolean> isGood) {
        Runtime.getRuntime()
                .addShutdownHook(
                        new Thread(
                                () -> {
                                    boolean good = false;
                                    try (Stream<Path> files = Files.walk(folder)) {
                                        good = isGood.call();
                                        files.sorted((a, b) -> b.compareTo(a)).forEach(file -> file.toFile().delete());
                                    } catch (Exception fault) {
                                        fault.printStackTrace();
                                    }
                                    System.out.println(good ? "passed" : "what the game kept is wrong");
                                    if (!good) Runtime.getRuntime().halt(1);
                                }));
        GameLibrary.end();
        Runtime.getRuntime().halt(2);
    }

    public static void main(String[] arguments) throws IOException {
        System.loadLibrary("shell_test");
        Path folder = Files.createTempDirectory("shell-test");
        ShareApi.setServices(
                new ShareApi.Services() {
                    @Override
                    public int login() {
                        calls.add("login");
                        ShareApi.loginCalledBack("http://127.0.0.1/?id=1", 4, 9);
                        return 0;
                    }

                    @Override
                    public int pay(int kind, String order) {
                        calls.add("pay " + kind + order);
                        throw new IllegalStateException("expected: a service that fails ends nothing");
                    }

                    @Override
                    public void commitGameData(
                            String role, int id, int level, String account, String zone, int zoneId) {
                        calls.add(role + id + level + account + zone + zoneId);
                    }
                });

        GameLibrary.setKeyboard(
                new GameLibrary.Keyboard() {
                    @Override
                    public void open(int kind, int x, int y, int width, int height) {
                        calls.add("type " + kind + x + y + width + height);
                    }

                    @Override
                    public void close() {
                        calls.add("typed");
                    }
                });

        openSurface(640, 360);
        GameLibrary.setOption("name", TEXT);
        check(GameLibrary.start(arguments[0], folder.toString(), folder.toString(), 640, 360), "the game starts");
        GameLibrary.frame();
        GameLibrary.touch(0, GameLibrary.TOUCH_BEGAN, 320, 180);
        GameLibrary.frame();
        GameLibrary.touch(0, GameLibrary.TOUCH_ENDED, 320, 180);
        GameLibrary.text(TEXT);
        GameLibrary.key(GameLibrary.KEY_DELETE);
        GameLibrary.pause();
        GameLibrary.surfaceLost();
        GameLibrary.frame();
        openSurface(360, 640);
        GameLibrary.surfaceCreated();
        GameLibrary.surfaceChanged(360, 640);
        GameLibrary.resume();

        // A crash may have left half a key, an earlier version one that everybody can read.
        Path key = folder.resolve("device.key");
        Files.write(key, new byte[5]);
        check(callServices(folder.toString(), TEXT), "the device's key stays the same");
        check(PosixFilePermissions.toString(Files.getPosixFilePermissions(key)).equals("rw-------"), "nobody reads it");
        check(
                calls.equals(List.of("login", "pay 7" + TEXT, TEXT + "123" + TEXT + "4", "type 12345", "typed")),
                "every service is asked");
        JniShare.sharePushInfor(TEXT, "channel", 3);
        GameLibrary.frame();
        check(!GameLibrary.hasEnded(), "nothing asked for the end");
        check(
                !GameLibrary.start(arguments[0], folder.toString(), folder.toString(), 640, 360),
                "a second start would meet the first player's goods");
        endWith(folder, () -> wasKept(folder, TEXT));
    }
}
