#pragma once

#include "data/master/MasterTable.h"
#include "engine/base/Json.h"
#include "gk/Bytes.h"

namespace N7::Data {

// The second source of master tables: one enciphered JSON document with an object for each table, as
// spreadsheets export it. Numbers may stand as texts and whole numbers for texts.
class MasterJson {
public:
    // Takes the place of the document before. Throws DataError for one that can't be deciphered or is no
    // JSON, and the old one stays; also for JSON that is no object, which leaves no tables.
    void ParseMaster(gk::ByteView encryptedData);

    // The table of such rows, which has the same name as in the databases; empty when the document lacks it.
    // Throws DataError when a value does not fit or an id stands twice.
    template <class T>
    MasterTable<T> LoadMasterFromJson() const {
        MasterTable<T> rows;
        Fill(rows);
        return rows;
    }

private:
    void Fill(MasterRows& rows) const;

    engine::Json masterJson;
};

}  // namespace N7::Data
