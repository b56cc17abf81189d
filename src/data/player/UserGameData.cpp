/*
 * Keeps the uuid and user code of this installation as an encrypted FlatBuffer, stored twice. Load
 * tries the main file, then the copy, and a good one renews the other. ReadFrom decrypts, verifies
 * the structure and checks the text before it changes a member, and renames a file that fails.
 * SetSavePathDir decides which files the other methods work on, so a change of prefix after
 * loading needs Load(true).
 */
#include "data/player/UserGameData.h"

#include <flatbuffers/flatbuffers.h>
#include <simdjson.h>

#include <algorithm>

#include "app/storage/AES.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace N7::LocalData {
namespace fs = std::filesystem;
namespace {

constexpr const char* FileName = "_UserData.opy";
constexpr const char* FileIdentifier = "USDT";

// The root table of the file: uuid, then user_code.
struct UserDataTable : flatbuffers::Table {
    // Offsets into the FlatBuffers vtable, which begins with two 16-bit sizes: the first field is
    // at 4, the second at 6. Other numbers would misread the files already saved.
    enum Field : flatbuffers::voffset_t { Uuid = 4, UserCode = 6 };

    std::string Text(Field field) const {
        auto text = GetPointer<const flatbuffers::String*>(field);
        return text ? text->str() : "";
    }
    bool Verify(flatbuffers::Verifier& verifier) const {
        return VerifyTableStart(verifier) && VerifyText(verifier, Uuid) && VerifyText(verifier, UserCode) &&
               verifier.EndTable();
    }
    // A missing field passes; Text then gives an empty string, which IsAbsent counts as no
    // identity.
    bool VerifyText(flatbuffers::Verifier& verifier, Field field) const {
        return VerifyOffset(verifier, field) &&
               verifier.VerifyString(GetPointer<const flatbuffers::String*>(field));
    }
};

// The cipher has no checksum of its own: a damaged block comes out as noise, which no text is.
bool IsText(std::string_view text) {
    // Compared as unsigned: in a signed char the bytes of letters beyond ASCII would be negative
    // and count as control characters.
    bool printable = std::ranges::none_of(text, [](unsigned char c) { return c < 0x20 || c == 0x7F; });
    return printable && simdjson::validate_utf8(text.data(), text.size());
}

bool IsAbsent(const std::string& value) {
    return value.empty() || value == UserGameData::NonCreated;
}

fs::path PutAside(fs::path path) {
    return path += ".damaged";
}
fs::path CopyOf(fs::path path) {
    return path += ".copy";
}
bool AreAlike(const fs::path& one, const fs::path& other) {
    return fs::exists(one) && fs::exists(other) && engine::Files::Read(one) == engine::Files::Read(other);
}
// One of the two is enough to play.
void Duplicate(const fs::path& from, const fs::path& to) {
    try {
        engine::Files::Write(to, engine::Files::Read(from));
    } catch (const fs::filesystem_error& error) {
        engine::LogWarning(std::string("the identity has no second copy: ") + error.what());
    }
}

}  // namespace

UserGameData::UserGameData() {
    SetSavePathDir("");
}

void UserGameData::SetSavePathDir(std::string_view prefix) {
    filePath = engine::Files::Persistent() / (std::string(prefix) + FileName);
}

// Relies on the rename in ReadFrom. Once the main file is restored from its copy or saved anew,
// this is false again.
bool UserGameData::IsDamaged() const {
    return !fs::exists(filePath) && fs::exists(PutAside(filePath));
}

bool UserGameData::Load(bool reload) {
    if (loaded && !reload)
        return true;
    loaded = false;
    // Reset first, so that a failed reload doesn't leave the former identity in place.
    UUID = UserCode = NonCreated;
    const fs::path copy = CopyOf(filePath);
    if (ReadFrom(filePath)) {
        // A file that can be read but holds no identity doesn't overwrite the copy.
        if (loaded && !AreAlike(filePath, copy))
            Duplicate(filePath, copy);
    } else if (ReadFrom(copy)) {
        Duplicate(copy, filePath);
    }
    return loaded;
}

// False when there is none, or none that can be read.
bool UserGameData::ReadFrom(const fs::path& path) {
    if (!fs::exists(path))
        return false;
    std::string file = engine::Files::Read(path);
    std::optional<gk::Bytes> plain = pemmit::Data::Crypt::AES::DecryptAes(gk::AsBytes(file));
    flatbuffers::Verifier verifier(plain ? plain->data() : nullptr, plain ? plain->size() : 0);
    if (plain && verifier.VerifyBuffer<UserDataTable>(FileIdentifier)) {
        auto table = flatbuffers::GetRoot<UserDataTable>(plain->data());
        std::string uuid = table->Text(UserDataTable::Uuid), code = table->Text(UserDataTable::UserCode);
        if (IsText(uuid) && IsText(code)) {
            UUID = uuid;
            UserCode = code;
            // True is returned even when a value is absent: the file itself is in order, so it
            // isn't put aside and Load doesn't turn to the copy.
            loaded = !IsAbsent(UUID) && !IsAbsent(UserCode);
            return true;
        }
    }
    engine::LogError("the identity file is damaged and put aside");
    fs::rename(path, PutAside(path));
    return false;
}

void UserGameData::SetAside() const {
    // Counts up to the first free number, so that no former identity is written over.
    for (int number = 1;; ++number) {
        const fs::path former = filePath.string() + ".former-" + std::to_string(number);
        if (fs::exists(former))
            continue;
        return engine::Files::Write(former, engine::Files::Read(filePath));
    }
}

void UserGameData::Delete() const {
    // The copy goes first: if it outlived the main file, the next Load would bring the identity
    // back from it.
    fs::remove(CopyOf(filePath));
    fs::remove(filePath);
}

void UserGameData::Save() {
    flatbuffers::FlatBufferBuilder builder;
    // Both strings must be finished before StartTable, as FlatBuffers can't build a string inside
    // an open table.
    auto uuid = builder.CreateString(UUID);
    auto userCode = builder.CreateString(UserCode);
    auto start = builder.StartTable();
    builder.AddOffset(UserDataTable::Uuid, uuid);
    builder.AddOffset(UserDataTable::UserCode, userCode);
    builder.Finish(flatbuffers::Offset<UserDataTable>(builder.EndTable(start)), FileIdentifier);
    gk::Bytes file = pemmit::Data::Crypt::AES::EncryptAes({builder.GetBufferPointer(), builder.GetSize()});
    engine::Files::Write(filePath, gk::AsText(file));
    Duplicate(filePath, CopyOf(filePath));
}

}  // namespace N7::LocalData
