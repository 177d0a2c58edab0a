#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Velmora {

class StoredSettings;

/// What there is to know about the device and this build. Plain values, so that a test can be any device.
struct DeviceFacts {
    std::string version;
    /// Whether developers play, whichever way the program was compiled.
    bool isDebugBuild = false;
    bool is64Bit = true;
    std::string name;
    std::string model;
    /// Stays the same until the game's data is deleted.
    std::string uniqueId;
    /// Empty where there is none, or where the player does not want to be followed.
    std::string advertisingId;
    /// In English: "Spanish". Chinese is "ChineseSimplified" or "ChineseTraditional".
    std::string language = "English";
};
DeviceFacts ReadDeviceFacts(StoredSettings& settings);
/// The language of a locale such as "es_MX.UTF-8".
std::string LanguageOfLocale(const std::string& locale);

/// The device around the game: its facts, its browser and its clipboard. Browser and clipboard come with a
/// window; without them the device only remembers what it was asked for.
class Device {
public:
    explicit Device(DeviceFacts facts) : _facts(std::move(facts)) {}

    const DeviceFacts& Facts() const { return _facts; }

    /// Refuses all but web pages and stores.
    bool OpenLink(const std::string& address);
    const std::vector<std::string>& OpenedLinks() const { return _openedLinks; }
    void SetClipboard(const std::string& text);
    const std::string& Clipboard() const { return _clipboard; }

    using TextReceiver = std::function<void(const std::string& text)>;
    void ConnectBrowser(TextReceiver open) { _openInBrowser = std::move(open); }
    void ConnectClipboard(TextReceiver set) { _setClipboard = std::move(set); }

private:
    DeviceFacts _facts;
    std::vector<std::string> _openedLinks;
    std::string _clipboard;
    TextReceiver _openInBrowser;
    TextReceiver _setClipboard;
};

/// Hands the address to the desktop's browser, without a shell.
void OpenInBrowser(const std::string& address);

} // namespace Velmora
