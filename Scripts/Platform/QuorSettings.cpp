/*
 * Reads the store's settings and the build's settings from JSON resources, one shared object of
 * each for the process. The Fields overloads pair each JSON name with its member, and QuorConfig
 * hands the values out trimmed.
 */
#include "Platform/QuorSettings.h"

#include "Engine/Base/Json.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Base/Text.h"
#include "Engine/Resources/Resources.h"

template <class Visitor>
void Fields(Visitor& visit, QuorSettings& settings) {
    visit("gameId", settings.gameId);
    visit("detailZuLink", settings.detailZuLink);
    visit("detailH5Link", settings.detailH5Link);
    visit("cloudArchiveTitle", settings.cloudArchiveTitle);
    visit("cloudArchiveId", settings.cloudArchiveId);
}
template <class Visitor>
void Fields(Visitor& visit, BuildSettings& settings) {
    visit("webServiceBaseAddress", settings.webServiceBaseAddress);
    visit("sharedGiftCodes", settings.sharedGiftCodes);
}

namespace {

template <class Settings>
Settings Load(const char* path) {
    Settings settings;
    // Stays as it is when there is no text, for then Read doesn't run and can't give a reason. A
    // failure is just logged: the caller gets the settings anyway, with their defaults where
    // nothing was read.
    std::string error = "It is missing.";
    const std::string* text = Resources::LoadText(path);
    if (!text || !Json::Read(*text, settings, &error)) Log::Error("[Platform] {} can't be read. {}", path, error);
    return settings;
}

ProcessState<QuorSettings> s_quor{[] { return Load<QuorSettings>("Platform/QuorSettings"); }};
ProcessState<BuildSettings> s_build{[] { return Load<BuildSettings>("Platform/BuildSettings"); }};

std::string TrimmedOr(const std::string& text, const std::string& otherwise) {
    return Text::IsBlank(text) ? otherwise : Text::Trim(text);
}

}  // namespace

QuorSettings& QuorSettings::Instance() { return *s_quor; }
BuildSettings& BuildSettings::Instance() { return *s_build; }

std::string QuorConfig::GameId() { return Text::Trim(QuorSettings::Instance().gameId); }
std::string QuorConfig::DetailZuLink() {
    // A fresh QuorSettings holds the links from the header, so a blank link in the JSON falls back
    // to those. The game id has no such fallback and may be empty.
    return TrimmedOr(QuorSettings::Instance().detailZuLink, QuorSettings().detailZuLink);
}
std::string QuorConfig::DetailH5Link() {
    return TrimmedOr(QuorSettings::Instance().detailH5Link, QuorSettings().detailH5Link);
}
