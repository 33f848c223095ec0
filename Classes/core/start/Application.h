#pragma once

// What happens once, at the launch, and when the game leaves the screen and comes back.
class Application {
  public:
    static void launch();
    static void enterBackground();
    static void enterForeground();
    static void end();

    // Fits the design area into the surface.
    static void surfaceChanged(int width, int height);
};
