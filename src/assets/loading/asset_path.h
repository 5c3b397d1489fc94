#pragma once

#include <string>

namespace Tavro::Framework::LoadSystem {

/// With '/' between its folders and without the extension of its last name: the path as the engine knows it.
std::string WithoutExtension(std::string path);
/// "sprites/cards/Knight.png" is "Knight".
std::string BareName(const std::string& path);
/// Whether the path is the tail, or ends with it after a "/".
bool EndsWithPath(const std::string& path, const std::string& tail);

/// What a scene's path ends with in the list of the bundles' contents.
inline constexpr char SceneExtension[] = ".vexo";

}  // namespace Tavro::Framework::LoadSystem
