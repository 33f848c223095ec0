package com.Vandro.game;

/** The game library as the application's view drives it. Every call belongs to the drawing thread. */
public final class GameLibrary {
    static {
        System.loadLibrary("game_java");
    }

    public static final int TOUCH_BEGAN = 0, TOUCH_MOVED = 1, TOUCH_ENDED = 2, TOUCH_CANCELLED = 3;
    public static final int KEY_DELETE = 1, KEY_RETURN = 2, KEY_BACK = 3;

    /** The phone's keyboard, as the view that draws the game offers it. Called on the drawing thread. */
    public interface Keyboard {
        int TEXT = 0, PASSWORD = 1, NUMBER = 2;

        /**
         * A field waits for text; its place is in pixels of the surface, y down. No suggestions and no corrections; a
         * password is nothing that the input method may learn. The return key is labelled "go". What is typed goes to
         * {@link GameLibrary#text} and {@link GameLibrary#key}.
         */
        void open(int kind, int x, int y, int width, int height);

        void close();
    }

    private static Keyboard keyboard;

    private GameLibrary() {}

    /** Before the start. */
    public static void setKeyboard(Keyboard phone) {
        keyboard = phone;
    }

    // The library calls these two.

    private static void openKeyboard(int kind, int x, int y, int width, int height) {
        if (keyboard != null) keyboard.open(kind, x, y, width, height);
    }

    private static void closeKeyboard() {
        if (keyboard != null) keyboard.close();
    }

    public static native void setOption(String name, String value);

    /**
     * Needs a current OpenGL ES 2 context. The key of everything secret lies in the folder {@code secrets}, which backups
     * must leave out. Once a process.
     */
    public static native boolean start(String resources, String writable, String secrets, int width, int height);

    /**
     * The application is being closed. A phone would keep the process for the next launch, and with it all that the game
     * knows of this player, so it ends here.
     */
    public static void end() {
        close();
        System.exit(0);
    }

    private static native void close();

    public static native void surfaceCreated();

    public static native void surfaceChanged(int width, int height);

    public static native void surfaceLost();

    /**
     * At every refresh of the display, whatever its rate. False when nothing has changed: the surface stays as it is and
     * must not be swapped.
     */
    public static native boolean frame();

    public static native void touch(int finger, int phase, float x, float y);

    public static native void key(int key);

    public static native void text(String text);

    public static native void pause();

    public static native void resume();

    /** Whether the game has asked to be closed. */
    public static native boolean hasEnded();
}
