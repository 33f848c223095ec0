#pragma once

// What the engine knows of the current surface.
namespace engine::context {

// Counts lost contexts. What was made under another number is gone and must be made again.
extern int generation;
// In pixels, of the last frame drawn.
extern int frameWidth, frameHeight;

}  // namespace engine::context
