#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace N7::Data {
struct MasterDataContainer;
}

namespace content {

// The master tables as people write them: content/master/<table>.csv. What is wrong with them is gathered, so
// that one run shows all of it.
class MasterText {
public:
    explicit MasterText(const std::filesystem::path& folder);

    // "cards.csv:12", for a row of the container's table of that name.
    std::string PlaceOf(std::string_view table, size_t row) const;
    void Complain(const std::string& place, const std::string& what) {
        errors.push_back(place + ": " + what);
    }

    const std::shared_ptr<N7::Data::MasterDataContainer> container;
    std::vector<std::string> errors;

private:
    void Read(const std::string& file, std::string_view table, const std::string& text);

    std::map<std::string, std::vector<std::string>, std::less<>> places;
};

// References between tables, fixed ids, and rows that the game cannot do without. A row that could not be read
// is missed everywhere, so this waits until all can.
void CheckMaster(MasterText& text);

}  // namespace content
