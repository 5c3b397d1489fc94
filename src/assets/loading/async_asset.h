#pragma once

#include <memory>
#include <typeindex>

#include "engine/core/assets.h"
#include "foundation/event.h"

namespace Tavro::Framework {

/// An asset of whatever type, or none.
class AnyAsset {
public:
    AnyAsset() = default;
    AnyAsset(std::type_index type, std::shared_ptr<void> asset) : _type(type), _asset(std::move(asset)) {}
    template <class T>
    AnyAsset(Engine::Asset<T> asset) : _type(typeid(T)), _asset(std::move(asset)) {}

    /// None when it is of another type.
    template <class T>
    Engine::Asset<T> As() const {
        return _type == typeid(T) ? std::static_pointer_cast<T>(_asset) : nullptr;
    }

    explicit operator bool() const { return _asset != nullptr; }
    friend bool operator==(const AnyAsset& a, const AnyAsset& b) { return a._asset == b._asset; }

private:
    std::type_index _type = typeid(void);
    std::shared_ptr<void> _asset;
};

/// A load as its caller sees it. Letting go of it changes nothing; disposing it withdraws the request.
class IAsyncAsset {
public:
    virtual ~IAsyncAsset() = default;

    AnyAsset Asset;  // none until it is done, and when nothing was found
    bool Done = false;

    bool IsDone() const { return Done; }
    virtual void Dispose() {
        Asset = {};
        Done = false;
    }
};

/// Something a routine can wait for.
using AsyncAssetHandle = std::shared_ptr<IAsyncAsset>;

/// Gets none when nothing was found.
using LoadAssetFinishDelegate = Foundation::Handler<void(const AnyAsset&)>;

}  // namespace Tavro::Framework
