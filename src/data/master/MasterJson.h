#pragma once

#include <string_view>

#include "engine/base/Json.h"
#include "gk/Bytes.h"

namespace N7::Data {

class MasterRows;

// The second source of master tables: one enciphered JSON document with an object for each table, as
// spreadsheets export it. Numbers may stand as texts and texts as numbers.
class MasterJson {
public:
    // Throws DataError when the document cannot be deciphered or is no JSON object.
    explicit MasterJson(gk::ByteView encryptedData);

    // A table that the document lacks becomes an empty one. Throws DataError when a value does not fit.
    void Fill(std::string_view table, MasterRows& rows) const;

private:
    engine::Json tables;
};

}  // namespace N7::Data
