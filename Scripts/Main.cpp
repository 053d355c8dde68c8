#include "Game.h"

int main() { return Application::Run(Game::Options()); }
