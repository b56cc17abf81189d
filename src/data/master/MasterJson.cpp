#include "data/master/MasterJson.h"

#include "app/storage/AES.h"
#include "data/master/MasterTable.h"

namespace N7::Data {
namespace {

using engine::DataError;
using engine::Kind;

void Read(const engine::Member& member, const engine::Json& value, void* record) {
    const engine::Type& type = member.type();
    if (value.IsNull())
        return;
    if (value.IsMap() || value.IsList())
        throw DataError(std::string(member.name) + " holds more than a value");
    std::string text = value.IsText() ? value.Text() : engine::ToJson(value);
    if (type.kind == Kind::Real && text == "#REF!")
        text = "0";  // a formula that lost its cell
    if (type.kind == Kind::Bool && value.IsText() &&
        (text == "1" || !engine::ReadText(type, member.In(record), text)))
        text = "false";  // only the word is true
    if (!engine::ReadText(type, member.In(record), text))
        throw DataError(std::string(member.name) + " cannot be " + text);
}

}  // namespace

MasterJson::MasterJson(gk::ByteView encryptedData) {
    const auto text = pemmit::Data::Crypt::AES::DecryptAes(encryptedData);
    if (!text)
        throw DataError("the master data cannot be deciphered");
    engine::FromJson(gk::AsText(*text), tables);
    if (!tables.IsMap())
        throw DataError("the master data are no JSON object");
}

void MasterJson::Fill(std::string_view table, MasterRows& rows) const {
    if (!tables[table].IsNull() && !tables[table].IsMap())
        throw DataError(std::string(table) + " is no table");
    std::vector<MasterRows::Record> records;
    for (const auto& [name, row] : tables[table].Entries()) {
        if (!row.IsMap())
            throw DataError(std::string(table) + ": " + name + " is no row");
        records.push_back(rows.NewRecord());
        for (const auto& [key, value] : row.Entries())
            if (const auto* member = rows.RecordClass().Find(key); member && !member->flags)
                Read(*member, value, records.back().get());
    }
    rows.Fill(std::move(records));
}

}  // namespace N7::Data
