/*
 * Checks what the game asks of the device it runs on: opening links, naming the language and
 * giving facts about itself. Links are handed to a function that only collects them, so no browser
 * opens.
 */
#include <gtest/gtest.h>

#include "engine/Device.h"
#include "engine/files/StoredSettings.h"

namespace Velmora {
namespace {

TEST(Device, OpensOnlyWebPagesAndStores)
{
    Device device({});
    std::vector<std::string> opened;
    device.ConnectBrowser([&](const std::string& address) { opened.push_back(address); });
    // Characters such as & and $ are allowed in an address and have to arrive unchanged.
    const std::vector<std::string> good = {"https://example.com/a?b=c&d=$(e)", "http://example.com",
                                           "market://details?id=game", "itms-apps://game"};
    for (const std::string& address : good) {
        EXPECT_TRUE(device.OpenLink(address));
    }
    // Refused are addresses without a host, with another scheme or with none, and those with a
    // space or a line break.
    for (const char* address : {"", "https://", "file:///etc/passwd", "javascript:alert(1)", "--help",
                                "example.com", "https://example.com/a b", "https://example.com\n"}) {
        EXPECT_FALSE(device.OpenLink(address)) << address;
    }
    EXPECT_EQ(opened, good);
    EXPECT_EQ(device.OpenedLinks(), good);
}

TEST(Device, TellsItsLanguageInEnglish)
{
    // The country matters only for Chinese here. Endings such as .UTF-8 are ignored, and an empty
    // locale means English.
    const std::pair<const char*, const char*> cases[] = {{"es_MX.UTF-8", "Spanish"},
                                                         {"en_US_POSIX", "English"},
                                                         {"", "English"},
                                                         {"zh_CN.UTF-8", "ChineseSimplified"},
                                                         {"zh_TW", "ChineseTraditional"},
                                                         {"pt_BR", "Portuguese"},
                                                         {"ca_ES", "Catalan"}};
    for (const auto& [locale, language] : cases) {
        EXPECT_EQ(LanguageOfLocale(locale), language) << locale;
    }
}

TEST(Device, KeepsItsIdInTheStoredSettings)
{
    StoredSettings settings;
    const DeviceFacts facts = ReadDeviceFacts(settings);
    EXPECT_EQ(facts.uniqueId.size(), 32u);
    // A second reading of the same settings must find the first id and not make a new one.
    EXPECT_EQ(ReadDeviceFacts(settings).uniqueId, facts.uniqueId);
    EXPECT_FALSE(facts.version.empty() || facts.name.empty() || facts.model.empty());
}

} // namespace
} // namespace Velmora
