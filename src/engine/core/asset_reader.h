#pragma once

#include <memory>
#include <string>
#include <typeindex>

#include "engine/core/fields.h"

namespace Tavro::Engine {

/// Reads the fields of assets, which have no objects to refer to.
class AssetReader final : public FieldReader {
public:
    explicit AssetReader(std::string file) : _file(std::move(file)) {}
    SceneObject* FindObject(const std::string& name) override;

private:
    std::string Source() const override { return _file; }
    std::string _file;
};

/// A configuration asset: a described type read from "<path>.json" through its description; none when there is no such
/// file or type.
std::shared_ptr<void> LoadDescribed(std::type_index type, const std::string& path);

}  // namespace Tavro::Engine
