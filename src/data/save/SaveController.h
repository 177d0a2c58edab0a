#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "data/save/SavePorts.h"
#include "engine/base/Tracked.h"

namespace Velmora {
class StoredSettings;
}
namespace Velmora::Server {
struct ITimeProvider;
}

namespace Velmora::Save {

struct ISaveDataEncoder;

/// Hears what became of each copy of the save.
struct ISaveEventListener {
    virtual ~ISaveEventListener() = default;
    virtual void OnLocalSaveSuccess() = 0;
    virtual void OnLocalLoadSuccess(const std::string& data) = 0;
    virtual void OnLocalSaveError(const std::string& error, SaveTroubleEvent::Reason reason) = 0;
    virtual void OnLocalLoadError(const std::string& error) = 0;
    virtual void OnRemoteSaveSuccess(std::int32_t time) = 0;
    virtual void OnRemoteLoadSuccess(const std::string& data) = 0;
    virtual void OnRemoteSaveError(const std::string& error) = 0;
    virtual void OnRemoteLoadError(const std::string& error) = 0;
    virtual void OnS3LoadSuccess(const std::string& data) = 0;
    virtual void OnS3LoadError(const std::string& error) = 0;
};

/// Moves the save's text between memory, the local file and the server, and decides when the server's copy is
/// due. Answers of the server that come after its end are dropped.
class SaveController : public Tracked {
public:
    /// Stored: when the server got its last copy.
    static constexpr const char* PLAYER_PREF_SAVE_KEY = "LAST_SERVER_SAVE_TIME";

    /// Says whether a text is a save at all; a file that is none is set aside for the one before it.
    using IsSave = std::function<bool(const std::string& text)>;

    SaveController(std::unique_ptr<ISaveDataEncoder> encoder, ISaveEventListener& listener,
                   ISaveRemoteService& remote, const Server::ITimeProvider& clock, StoredSettings& settings,
                   int minServerDelay);
    ~SaveController() override;

    void SaveLocal(const std::string& content, const std::filesystem::path& filePath);
    bool IsServerSaveDue() const;
    void SaveRemote(const std::string& content, const std::string& dataName, std::int32_t time);
    void LoadLocal(const std::filesystem::path& filePath, const IsSave& isSave);
    void LoadRemote(const std::string& dataName);
    void LoadS3(const std::string& dataName);

private:
    std::string Decode(const std::string& bytes) const;
    /// A callback that ends with this controller.
    ISaveRemoteService::OnText ToListener(void (ISaveEventListener::*report)(const std::string&));

    std::unique_ptr<ISaveDataEncoder> _encoder;
    ISaveEventListener& _listener;
    ISaveRemoteService& _remote;
    const Server::ITimeProvider& _clock;
    StoredSettings& _settings;
    int _minServerDelay;
    bool _isServerSaveUnderWay = false;
};

} // namespace Velmora::Save
