package com.Vandro.jnishare;

/**
 * The services of the phone's channel. The library calls the three static methods; the answers go back
 * through the natives. A channel's own build sets its services at start.
 */
public final class ShareApi {
    /** What a channel's SDK offers. */
    public interface Services {
        int login();

        int pay(int kind, String order);

        void commitGameData(
                String roleName, int roleId, int roleLevel, String accountId, String zoneName, int zoneId);
    }

    /** Without a channel: the game's own accounts (state 4), and no payment. */
    private static Services services =
            new Services() {
                @Override
                public int login() {
                    loginCalledBack("", 4, 0);
                    return 0;
                }

                @Override
                public int pay(int kind, String order) {
                    payCalledBack(0);
                    return 0;
                }

                @Override
                public void commitGameData(
                        String roleName, int roleId, int roleLevel, String accountId, String zoneName, int zoneId) {}
            };

    private ShareApi() {}

    public static void setServices(Services channel) {
        services = channel;
    }

    public static int login() {
        return services.login();
    }

    public static int pay(int kind, String order) {
        return services.pay(kind, order);
    }

    public static void commitGameData(
            String roleName, int roleId, int roleLevel, String accountId, String zoneName, int zoneId) {
        services.commitGameData(roleName, roleId, roleLevel, accountId, zoneName, zoneId);
    }

    public static native void loginCalledBack(String url, int state, int channel);

    public static native void payCalledBack(int result);
}
