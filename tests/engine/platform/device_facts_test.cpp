/*
 * Checks how DeviceFacts gets the model, the system version and the battery from the files of a
 * Linux machine, with a temporary folder in place of the root folder. ReadMachine is told the
 * folder and must be called first. Battery files may change afterwards, since GetBattery reads
 * them on each call. Missing or unusable files must leave the default values.
 */
#include "engine/platform/device_facts.h"

#include <gtest/gtest.h>

#include "engine/platform/files.h"
#include "tests/temporary_folder.h"

namespace engine {
namespace DeviceFactsTests {

// Writes the files in which Linux describes the machine.
class DeviceFactsTest : public testing::Test {
 protected:
  // The name is relative to the temporary folder. It must not start with a slash, because joining
  // an absolute path would drop the folder.
  void Write(const std::string& name, const std::string& text) {
    const std::filesystem::path file = folder_.GetPath() / name;
    CreateFolder(file.parent_path());
    WriteFile(file, text);
  }
  // An empty status or capacity still creates the file, with only a line break in it.
  void WriteSupply(const std::string& name, const std::string& type, const std::string& status,
                   const std::string& capacity) {
    const std::string supply = "sys/class/power_supply/" + name + "/";
    Write(supply + "type", type + "\n");
    Write(supply + "status", status + "\n");
    Write(supply + "capacity", capacity + "\n");
  }
  // Compares the names of the statuses, so that a failure shows text. The level is a fraction: a
  // capacity of 40 is 0.4.
  void ExpectBattery(BatteryStatus status, float level) const {
    const Battery battery = device_.GetBattery();
    EXPECT_EQ(GetEnumerationName(battery.status), GetEnumerationName(status));
    EXPECT_FLOAT_EQ(battery.level, level);
  }

  const tests::TemporaryFolder folder_;
  DeviceFacts device_;
};

TEST_F(DeviceFactsTest, ReadsModelAndSystemVersion) {
  // The space and the line break at the end must be removed.
  Write("sys/class/dmi/id/product_name", "Latitude 7490 \n");
  // VERSION_ID must be taken, not VERSION, whose name is the start of it, and without its
  // quotation marks.
  Write("etc/os-release", "NAME=\"Some Linux\"\nVERSION=\"22.04 LTS\"\nVERSION_ID=\"22.04\"\n");
  device_.ReadMachine(folder_.GetPath());
  EXPECT_EQ(device_.GetModel(), "Latitude 7490");
  EXPECT_EQ(device_.GetOsVersion(), "22.04");
}

TEST_F(DeviceFactsTest, KeepsDefaultsForMissingFiles) {
  const DeviceFacts::Values defaults;
  device_.ReadMachine(folder_.GetPath());
  EXPECT_EQ(device_.GetModel(), defaults.model);
  ExpectBattery(defaults.battery.status, defaults.battery.level);
}

TEST_F(DeviceFactsTest, KeepsDefaultsForInvalidNames) {
  const DeviceFacts::Values defaults;
  Write("etc/os-release", "ID=rolling\nVERSION_ID=\"\"\n");
  // The byte 0xff never occurs in UTF-8.
  const char* const invalidUtf8 = "\xff\xff\n";
  const char* const twoLines = "a\nb\n";
  for (const char* const name : {"", "\n", invalidUtf8, twoLines}) {
    Write("sys/class/dmi/id/product_name", name);
    device_.ReadMachine(folder_.GetPath());
    EXPECT_EQ(device_.GetModel(), defaults.model);
    EXPECT_EQ(device_.GetOsVersion(), defaults.osVersion);
  }
}

TEST_F(DeviceFactsTest, SkipsOtherPowerSuppliesAndUnreadableBatteries) {
  device_.ReadMachine(folder_.GetPath());
  // Mains power is no battery.
  WriteSupply("AC", "Mains", "", "");
  // The scope "Device" means that the battery only supplies the mouse.
  WriteSupply("mouse", "Battery", "Discharging", "5");
  Write("sys/class/power_supply/mouse/scope", "Device\n");
  // This battery has neither a status nor a level.
  WriteSupply("BAT1", "Battery", "", "");
  const Battery defaultBattery;
  ExpectBattery(defaultBattery.status, defaultBattery.level);
  // The search must go on past the three supplies above, none of which gives a usable battery.
  WriteSupply("BAT2", "Battery", "Discharging", "40");
  ExpectBattery(BatteryStatus::Discharging, 0.4f);
}

TEST_F(DeviceFactsTest, ReadsTheCurrentBatteryState) {
  device_.ReadMachine(folder_.GetPath());
  WriteSupply("BAT0", "Battery", "Discharging", "40");
  ExpectBattery(BatteryStatus::Discharging, 0.4f);
  // The values are read again each time.
  WriteSupply("BAT0", "Battery", "Not charging", "80");
  ExpectBattery(BatteryStatus::NotCharging, 0.8f);
  // Unknown names and levels above 100 % don't make the battery unreadable.
  WriteSupply("BAT0", "Battery", "Something new", "104");
  // 104 % would be 1.04 and is limited to 1.
  ExpectBattery(BatteryStatus::Unknown, 1);
}

}  // namespace DeviceFactsTests
}  // namespace engine
