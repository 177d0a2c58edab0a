/*
 * Gathers the facts about the device at the start and lets the game's links out to a browser.
 * ReadDeviceFacts takes them from the build, the system and the stored settings, where the
 * device's id is created on first use. Links pass through OpenLink, which filters them by scheme
 * before handing them to the connected receiver; OpenInBrowser itself filters nothing.
 */
#include "engine/Device.h"

#include <fmt/format.h>
#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <unicode/locid.h>
#include <unistd.h>

#include <algorithm>
#include <system_error>

#include "engine/base/Crypto.h"
#include "engine/base/Log.h"
#include "engine/files/StoredSettings.h"

namespace Velmora {
namespace {

std::string UniqueId(StoredSettings& settings)
{
    constexpr std::string_view key = "device_id";
    std::string id = settings.GetText(key);
    if (id.empty()) {
        id = Md5Hex(UnguessableBytes(16));
        settings.SetText(key, id);
        // Written out at once, so that the next start finds the same id even if this run ends
        // abruptly.
        settings.Flush();
    }
    return id;
}

std::string LanguageOf(icu::Locale locale)
{
    UErrorCode error = U_ZERO_ERROR;
    if (locale.getLanguage() == std::string_view("zh")) {
        // Most Chinese locales don't name their script. ICU adds the likely one: zh_TW becomes
        // Hant, zh_CN becomes Hans. If that fails, the answer is the simplified one.
        locale.addLikelySubtags(error);
        return locale.getScript() == std::string_view("Hant") ? "ChineseTraditional" : "ChineseSimplified";
    }
    if (*locale.getLanguage() == '\0') {
        return "English";
    }
    icu::UnicodeString name;
    icu::Locale(locale.getLanguage()).getDisplayLanguage(icu::Locale::getEnglish(), name);
    std::string language;
    name.toUTF8String(language);
    return language;
}

bool IsWebOrStore(std::string_view address)
{
    constexpr std::string_view schemes[] = {"https://", "http://", "market://", "itms-apps://"};
    const bool isPlain = std::none_of(address.begin(), address.end(), [](char letter) {
        // The cast matters where char is signed: bytes of non-ASCII letters would be negative
        // there and be taken for control characters.
        return static_cast<unsigned char>(letter) <= ' ' || letter == '\x7f';
    });
    return isPlain && std::any_of(std::begin(schemes), std::end(schemes), [&](std::string_view scheme) {
               // A bare scheme is refused, and so is one in capitals, since the comparison is
               // exact.
               return address.size() > scheme.size() && address.starts_with(scheme);
           });
}

} // namespace

DeviceFacts ReadDeviceFacts(StoredSettings& settings)
{
    DeviceFacts facts;
    facts.version = VELMORA_VERSION;
    facts.is64Bit = sizeof(void*) == 8;
    utsname system = {};
    if (uname(&system) == 0) {
        facts.name = system.nodename;
        facts.model = fmt::format("{} {}", system.sysname, system.machine);
    }
    facts.uniqueId = UniqueId(settings);
    facts.language = LanguageOf(icu::Locale::getDefault());
    return facts;
}

std::string LanguageOfLocale(const std::string& locale)
{
    return LanguageOf(icu::Locale::createFromName(locale.c_str()));
}

bool Device::OpenLink(const std::string& address)
{
    if (!IsWebOrStore(address)) {
        Log::Warning("A link was not opened: it leads neither to the web nor to a store");
        return false;
    }
    _openedLinks.push_back(address);
    if (_openInBrowser) {
        _openInBrowser(address);
    }
    // True means that the link was accepted, even when no browser is connected.
    return true;
}

void Device::SetClipboard(const std::string& text)
{
    _clipboard = text;
    if (_setClipboard) {
        _setClipboard(text);
    }
}

void OpenInBrowser(const std::string& address)
{
    // By way of setsid, which returns at once: the browser outlives the game, and nobody has to wait for it.
    const char* arguments[] = {"setsid", "--fork", "xdg-open", address.c_str(), nullptr};
    pid_t process = 0;
    const int error =
        posix_spawnp(&process, arguments[0], nullptr, nullptr, const_cast<char* const*>(arguments), environ);
    // posix_spawnp returns the error number itself instead of setting errno.
    if (error != 0) {
        Log::Warning("No browser: {}", std::generic_category().message(error));
        return;
    }
    // Collects the short-lived setsid process, which would otherwise remain as a zombie while the
    // game runs.
    waitpid(process, nullptr, 0);
}

} // namespace Velmora
