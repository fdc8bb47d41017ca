#pragma once

namespace device {
class Device;
class Settings;
} // namespace device

namespace shell {

// Whether the device has a network. Services that run on this very device need none.
bool isNetWorkAvailable(const device::Device& device, const device::Settings& settings);

} // namespace shell
