#include "kit/files/pack.h"
#include "kit/play/program.h"
#include "kit/scene/world.h"

/// A screen with one of everything the kit offers: stories play it, and their pictures show how it looks.
int main(int count, char** words)
{
    Assets::Add(Pack::Open(TEST_FILES "/demo/assets"));
    World::scenes = {"Scenes/Playground", "Scenes/Letters", "Scenes/Fair"};
    return Program::Run(count, words);
}
