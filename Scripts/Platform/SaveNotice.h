// Tells the player when progress can't be saved, once in every scene, and when it can again. Lives on the start-up object.
#pragma once

#include <string>

#include "Data/Saves/JsonFileDataService.h"
#include "Engine/Scene/Component.h"

class SaveNotice : public Component {
public:
    void OnCreate() override;
    void OnLateFrame() override;

private:
    using Failure = std::optional<JsonFileDataService::SaveFailure>;

    void OnSceneLoaded(const std::string& scene);

    Failure _now, _told;  // none while saving works
};
