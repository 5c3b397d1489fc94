#pragma once

namespace Tavro::Framework {

/// A configuration asset that takes values from the master build settings, ProjectConfig, through receivers that are
/// called OnSet and the value's name.
class IConfigUpdateBase {
public:
    virtual ~IConfigUpdateBase() = default;

    /// A receiver has changed it.
    bool HasChanged = false;
    /// For the build tooling; the running game writes no asset.
    virtual void SaveConfig() {}
};

}  // namespace Tavro::Framework
