/*
 * Hands control to the game and passes its result on as the exit code.
 */
#include "Game.h"

int main() { return Game::Run(); }
