#pragma once
#include "base/Common.h"

/// What the game can ask of the machine it runs on. For the screen ask `Screen`.
namespace Device {
/// Where the game does different things on different platforms, it does here what it does on Android.
enum class EPlatform { ANDROID, IOS, OTHER };
constexpr EPlatform PLATFORM = EPlatform::ANDROID;

/// What the game's own files on a device are called.
constexpr const char* PRODUCT_NAME = "puzzle-game";

/// 32 hex digits, the same at every start.
std::string UniqueId();
std::string Model();
/// "Linux 6.1.0"
std::string OperatingSystem();
/// By its English name: "Korean", "ChineseSimplified"; "Unknown" for one that the game has no word for.
std::string_view Language();
int MemoryMegabytes();

/// Filled in when the drawing begins.
struct GraphicsCard {
    std::string name = "none", interface = "OpenGL ES 3.0";
    int memoryMegabytes = 0;
};
inline GraphicsCard Graphics;

/// Through a mobile carrier, or through a local network.
enum class ENetwork { NONE, MOBILE, LOCAL };
ENetwork Network();
/// Answers this from now on, for trying out how the game bears it; none brings the truth back.
void PretendNetwork(std::optional<ENetwork> inNetwork);

/// Shows a web page or a store's page, outside of the game.
void OpenAddress(const std::string& inAddress);
} // namespace Device
