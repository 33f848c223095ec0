/*
 * Defines the table that GL calls go through and builds a silent one, whose stubs match each
 * signature and return zero or nothing.
 */
#include "engine/graphics/Gl.h"

namespace engine {

constinit Gl gl;

namespace {

template <class Function>
struct Silent;
template <class Result, class... Arguments>
struct Silent<Result (*)(Arguments...)> {
    static Result call(Arguments...) { return Result(); }
};

}  // namespace

Gl Gl::silent() {
    Gl table;
#define ENGINE_GL_SILENT(name) table.name = &Silent<decltype(table.name)>::call;
    ENGINE_GL_FUNCTIONS(ENGINE_GL_SILENT)
#undef ENGINE_GL_SILENT
    return table;
}

}  // namespace engine
