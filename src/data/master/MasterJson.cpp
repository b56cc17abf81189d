#include "data/master/MasterJson.h"

#include "app/storage/AES.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/ReportTime.h"

namespace N7::Data {
namespace {

using engine::DataError;
using engine::Json;
using engine::Kind;
using engine::Member;

// Empty for records without a table.
std::string_view TableOf(const engine::Class& record) {
    MasterDataContainer tables;
    for (const TableSource& source : TableSources())
        if (&tables.Table(source.name).RecordClass() == &record)
            return source.table;
    return {};
}

bool IsTheWordTrue(std::string_view text) {
    return std::ranges::equal(text, std::string_view("true"), {}, [](char letter) { return letter | 0x20; });
}

// The value as a member of this kind reads it from a text; nothing when it can't be one of that kind.
std::optional<std::string> AsText(const Json& value, Kind kind) {
    if (value.IsMap() || value.IsList())
        return {};
    if (!value.IsText()) {
        const bool fits = kind == Kind::Text ? value.IsInt() : (kind == Kind::Bool) == value.IsBool();
        return fits ? std::optional(engine::ToJson(value)) : std::nullopt;
    }
    if (kind == Kind::Bool)
        return IsTheWordTrue(value.Text()) ? "true" : "false";
    if (kind == Kind::Real && value.Text() == "#REF!")
        return "0";  // a formula that lost its cell
    return value.Text();
}

void Read(const Member& member, const Json& value, void* record) {
    if (value.IsNull())
        return;
    const engine::Type& type = member.type();
    const auto text = AsText(value, type.kind == Kind::Optional ? type.element().kind : type.kind);
    if (!text || !engine::ReadText(type, member.In(record), *text))
        throw DataError(std::string(member.name) + " cannot be " + engine::ToJson(value));
}

}  // namespace

void MasterJson::ParseMaster(gk::ByteView encryptedData) {
    const Utils::ExecutionTimer timer("ParseMaster");
    const auto text = pemmit::Data::Crypt::AES::DecryptAes(encryptedData);
    if (!text)
        throw DataError("the master data cannot be deciphered");
    ReportTime("ParseMaster deciphered after {0:0.00} ms.", timer);
    masterJson = engine::FromJson<Json>(gk::AsText(*text));
    if (!masterJson.IsMap())
        throw DataError("the master data are no JSON object");
    ReportTime("ParseMaster done after {0:0.00} ms.", timer);
}

void MasterJson::Fill(MasterRows& rows) const {
    const std::string name(TableOf(rows.RecordClass()));
    const Json table = name.empty() ? Json() : masterJson[name];
    if (!table.IsNull() && !table.IsMap())
        throw DataError(name + " is no table");
    std::vector<MasterRows::Record> records;
    for (const auto& [rowName, row] : table.Entries()) {
        if (!row.IsMap())
            throw DataError(name + ": " + rowName + " is no row");
        records.push_back(rows.NewRecord());
        for (const auto& [key, value] : row.Entries()) {
            const Member* member = rows.RecordClass().Find(key);
            if (member && !member->Is(Member::Alias) && !member->Is(Member::Computed))
                Read(*member, value, records.back().get());
        }
    }
    rows.Fill(std::move(records));
}

}  // namespace N7::Data
