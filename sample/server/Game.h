#pragma once

// The lines to the game: frames in, each request to its feature, the answer back under the request's id.
namespace server {

int openGame(int port);  // the port taken
int gamePort();

}  // namespace server
