#pragma once

#include <string>

namespace Velmora {
class Container;
}

namespace Velmora::Server {

class CoreServerSettings;

/// Signs texts, so that the server can tell the game's requests from forged ones.
struct ISecuritySigner {
    virtual ~ISecuritySigner() = default;
    virtual std::string Sign(const std::string& sourceString) const = 0;
    virtual bool Check(const std::string& sourceString, const std::string& sign) const = 0;
    /// The digest of the text alone.
    virtual std::string Md5(const std::string& sourceString) const = 0;
};

/// Signs with the secret of the server's settings.
class CallSecuritySigner : public ISecuritySigner {
public:
    void Inject(Container& container);

    std::string Sign(const std::string& sourceString) const override;
    bool Check(const std::string& sourceString, const std::string& sign) const override;
    std::string Md5(const std::string& sourceString) const override;

private:
    CoreServerSettings* serverSettings = nullptr;
};

} // namespace Velmora::Server
