#pragma once

namespace Tavro::Framework {

/// Registers the back-end that spawns objects.
void StartAssetsBeforeFirstScene();

/// Registers the bundle system, makes the pools of the resource factories, and fills in
/// SceneServices::InitBundleSystem. Before the framework's own initialiser, and before anything loads.
void StartAssetsAfterFirstScene();

}  // namespace Tavro::Framework
