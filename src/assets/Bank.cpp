/*
 * Packs sounds into one file and reads them back singly. The file holds the mark, the number of
 * cues, a name and size for each, and then the sounds in the same order. The constructor reads the
 * list alone and works out the offsets, which are not stored; Read opens the file anew and fetches
 * one sound.
 */
#include "assets/Bank.h"

#include <fstream>

#include "engine/base/Members.h"

namespace N7::Sound {
namespace {

constexpr std::string_view mark = "BANK";
constexpr uint32_t longestName = 200;

// Writes four bytes, the lowest first, whatever the machine's own order: 300 becomes 44, 1, 0, 0.
// ReadNumber goes through them backwards to undo it.
void AppendNumber(std::string& bytes, size_t number) {
    for (int shift = 0; shift < 32; shift += 8)
        bytes += static_cast<char>(number >> shift);
}

std::string ReadBytes(std::istream& stream, size_t count) {
    std::string bytes(count, '\0');
    if (!stream.read(bytes.data(), static_cast<std::streamsize>(count)))
        throw engine::DataError("the bank is cut off");
    return bytes;
}

uint32_t ReadNumber(std::istream& stream) {
    const std::string bytes = ReadBytes(stream, 4);
    uint32_t number = 0;
    for (int i = 3; i >= 0; --i)
        number = number << 8 | static_cast<uint8_t>(bytes[i]);
    return number;
}

}  // namespace

std::string Bank::Pack(const std::map<std::string, std::string>& sounds) {
    std::string bytes(mark);
    AppendNumber(bytes, sounds.size());
    for (const auto& [name, sound] : sounds) {
        AppendNumber(bytes, name.size());
        bytes += name;
        AppendNumber(bytes, sound.size());
    }
    for (const auto& [name, sound] : sounds)
        bytes += sound;
    return bytes;
}

Bank::Bank(std::filesystem::path path) : file(std::move(path)) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream || ReadBytes(stream, mark.size()) != mark)
        throw engine::DataError("this is no bank");
    uint64_t soundBytes = 0;
    for (uint32_t left = ReadNumber(stream); left > 0; --left) {
        const uint32_t nameLength = ReadNumber(stream);
        // Checked before the name is read, as a damaged length could otherwise ask for gigabytes.
        if (nameLength > longestName)
            throw engine::DataError("the bank is damaged");
        Place& place = cues[ReadBytes(stream, nameLength)];
        // Offsets count from the first sound for now, as the length of the list isn't known yet.
        // Sounds of 10 and 20 bytes get 0 and 10; after a list of 50 bytes they become 50 and 60.
        place = {static_cast<uint32_t>(soundBytes), ReadNumber(stream)};
        soundBytes += place.size;
    }
    const auto listBytes = static_cast<uint32_t>(stream.tellg());
    // The length must match exactly, so a file that is cut off or has something appended is
    // refused here, not at the first Read.
    if (listBytes + soundBytes != static_cast<uint64_t>(stream.seekg(0, std::ios::end).tellg()))
        throw engine::DataError("the bank is damaged");
    for (auto& [name, place] : cues)
        place.offset += listBytes;
}

std::string Bank::Read(const std::string& cue) const {
    // An unknown cue throws std::out_of_range, not DataError.
    const Place& place = cues.at(cue);
    std::ifstream stream(file, std::ios::binary);
    return ReadBytes(stream.seekg(place.offset), place.size);
}

}  // namespace N7::Sound
