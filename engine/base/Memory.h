#pragma once

namespace engine {

// Large pieces of memory, such as decoded pictures, go back to the system when they are freed, instead of
// staying with the thread that took them. Once, at the start.
void keepMemoryLevel();

}  // namespace engine
