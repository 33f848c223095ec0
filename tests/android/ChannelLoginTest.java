import com.Vandro.game.GameLibrary;
import com.Vandro.jnishare.ShareApi;
import java.io.BufferedReader;
import java.io.IOException;
import java.io.InputStreamReader;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.Collections;
import java.util.ArrayList;
import java.util.List;

/** A phone player's way into the game: the channel's SDK logs in, the platform checks it, a zone is entered. */
public final class ChannelLoginTest {
    private static final List<String> calls = Collections.synchronizedList(new ArrayList<>());

    /** The SDK answers from a thread of its own: the first time the player has changed his mind. */
    private static void answer(int webPort) {
        boolean first = calls.size() == 1;
        String check = "http://127.0.0.1:" + webPort + "/channel/check?token=proof";
        Thread sdk = new Thread(() -> ShareApi.loginCalledBack(first ? "" : check, first ? 2 : 1, 7));
        sdk.start();
        try {
            sdk.join();  // no race with the steps of the script
        } catch (InterruptedException interrupted) {
            throw new IllegalStateException(interrupted);
        }
    }

    private static void check(boolean good, String what) {
        if (!good) throw new AssertionError(what + ", after " + calls);
    }

    public static void main(String[] arguments) throws IOException {
        System.loadLibrary("shell_test");
        Path folder = Files.createTempDirectory("channel-login");
        Process server = new ProcessBuilder(arguments[1], "--pack", arguments[0]).start();
        try (BufferedReader output = new BufferedReader(new InputStreamReader(server.getInputStream()))) {
            String[] ports = output.readLine().split(" ");  // game N web N control N
            int web = Integer.parseInt(ports[3]), control = Integer.parseInt(ports[5]);
            ShareApi.setServices(
                    new ShareApi.Services() {
                        @Override
                        public int login() {
                            calls.add("login");
                            answer(web);
                            return 0;
                        }

                        @Override
                        public int pay(int kind, String order) {
                            return 0;
                        }

                        @Override
                        public void commitGameData(
                                String role, int id, int level, String account, String zone, int zoneId) {
                            calls.add(role + " in " + zone);
                        }
                    });
            for (String service : new String[] {"web", "resources"}) {
                GameLibrary.setOption(service, "http://127.0.0.1:" + web);
            }
            ShellTest.openSurface(640, 360);
            check(GameLibrary.start(arguments[0], folder.toString(), folder.toString(), 640, 360), "the game starts");
            check(
                    ShellTest.play(
                            control,
                            "server role 漢中王\n"
                                    + "wait FinalClickEnterGame\n"
                                    + "tap Panel_ClickScreen\n"
                                    + "step 0.5\n"
                                    + "tap Panel_ClickScreen\n"
                                    + "tap Button_ClickEnterGame\n"
                                    + "wait FinalMainLayer\n"),
                    "the road leads into the town");
            check(calls.size() == 3 && calls.get(2).startsWith("漢中王 in "), "the channel hears who plays where");
        } finally {
            server.destroy();
        }
        ShellTest.endWith(folder, () -> true);
    }
}
