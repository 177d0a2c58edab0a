/*
 * Declares a service that stores the save under a data name and loads it by a server call or by a
 * web request. These methods return nothing and report through the handlers passed to them, while
 * DataSaveTime answers directly. The pointers start out null, so Inject has to come before any
 * other use.
 */
#pragma once

#include "data/save/SavePorts.h"
#include "engine/base/Tracked.h"
#include "engine/web/Web.h"

namespace Velmora {
class Container;
class Device;
} // namespace Velmora

namespace Velmora::Server {

class CallFactory;
class CoreServerSettings;
class UserModel;

/// Carries copies of the save to the server and back.
class SaveRemoteService : public Tracked, public Save::ISaveRemoteService, public Save::IServerSaveInfo {
public:
    void Inject(Container& container);

    void Save(const std::string& dataName, const std::string& content, std::int32_t time,
              std::function<void()> onSuccess, OnText onError) override;
    void LoadServerCall(const std::string& dataName, OnText onSuccess, OnText onError) override;
    void LoadWebRequest(const std::string& dataName, OnText onSuccess, OnText onError) override;
    std::int32_t DataSaveTime() const override;

private:
    std::string BucketAddress(const std::string& dataName) const;

    CallFactory* _callFactory = nullptr;
    CoreServerSettings* _settings = nullptr;
    Device* _device = nullptr;
    UserModel* _player = nullptr;
    Web* _web = nullptr;
};

} // namespace Velmora::Server
