package com.Vandro.game;

/** The game library as the application's view drives it. Every call belongs to the drawing thread. */
public final class GameLibrary {
    static {
        System.loadLibrary("game_java");
    }

    public static final int TOUCH_BEGAN = 0, TOUCH_MOVED = 1, TOUCH_ENDED = 2, TOUCH_CANCELLED = 3;
    public static final int KEY_DELETE = 1, KEY_RETURN = 2, KEY_BACK = 3;

    private GameLibrary() {}

    public static native void setOption(String name, String value);

    /** Needs a current OpenGL ES 2 context. */
    public static native boolean start(String resources, String writable, int width, int height);

    public static native void end();

    public static native void surfaceCreated();

    public static native void surfaceChanged(int width, int height);

    public static native void surfaceLost();

    /** False when nothing has changed: the surface stays as it is and must not be swapped. */
    public static native boolean frame();

    public static native void touch(int finger, int phase, float x, float y);

    public static native void key(int key);

    public static native void text(String text);

    public static native void pause();

    public static native void resume();

    /** Whether the game has asked to be closed. */
    public static native boolean hasEnded();
}
