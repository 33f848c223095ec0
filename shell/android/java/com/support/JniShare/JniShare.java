package com.support.JniShare;

/** Hands the identifiers of the phone's push service to the game. */
public final class JniShare {
    private JniShare() {}

    public static native void sharePushInfor(String userId, String channelId, int osType);
}
