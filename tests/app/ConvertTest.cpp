/*
 * Checks the small conversions between texts, numbers, ids, colours and hashes, then the two ways
 * in which whole records are copied: through bytes and by DeepClone. Thing and Box exist for the
 * latter; they hold shared pointers, so that repeated, null and circular references can be tried.
 */
#include <gtest/gtest.h>

#include "app/Clone.h"
#include "app/storage/ByteArrayUtil.h"
#include "app/storage/PathUtil.h"
#include "app/text/ConvertUtil.h"
#include "app/text/TextIds.h"

using namespace N7::Utils;
using IDs = TextData::IDs;

namespace {

struct Thing {
    int32_t value = 0;
    std::shared_ptr<Thing> next;
    RECORD(Thing, value, next)
};
struct Box {
    std::vector<std::shared_ptr<Thing>> things;
    engine::OrderedMap<std::string, std::shared_ptr<Thing>> byName;
    RECORD(Box, things, byName)
};

}  // namespace

TEST(Conversions, ReadTextsAndNumbers) {
    EXPECT_EQ(ConvertUtil::AsIDs("close"), IDs::Close);
    // A text of digits is taken as the id's number, and 30 is that of Close. Anything that is
    // neither name nor number becomes Empty instead of throwing.
    EXPECT_EQ(ConvertUtil::AsIDs("30"), IDs::Close);
    EXPECT_EQ(ConvertUtil::AsIDs("a sentence."), IDs::Empty);
    EXPECT_EQ(ConvertUtil::ToN7Str("a sentence."), "");
    EXPECT_EQ(ToEnum<IDs>(31), IDs::Open);
    EXPECT_EQ(ToEnum(5, IDs::Ok), IDs::Ok);
    EXPECT_TRUE(ConvertUtil::IsNullEmptyOrWhiteSpace("   "));
    // Despite the name only spaces count as blank here; a tab does not.
    EXPECT_FALSE(ConvertUtil::IsNullEmptyOrWhiteSpace("\t"));
    // A missing second number becomes 0 and a third is ignored, but a part that is no number
    // throws.
    EXPECT_EQ(ConvertUtil::ToVector2("1.5"), engine::Vec2(1.5f, 0));
    EXPECT_EQ(ConvertUtil::ToVector2("1,2,3"), engine::Vec2(1, 2));
    EXPECT_THROW(ConvertUtil::ToVector2("1,x"), engine::DataError);
    // Red is the highest byte and alpha the lowest: 0x80 is 128, hence 128 / 255.
    EXPECT_EQ(ConvertUtil::RGBA2Color(0xFF000080), engine::Color(1, 0, 0, 128 / 255.0f));
    EXPECT_EQ(PathUtil::ToMD5Hash("verdane").size(), 32u);
    EXPECT_EQ(PathUtil::ToMD5Hash(""), "D41D8CD98F00B204E9800998ECF8427E");
}

TEST(Conversions, RecordsBecomeBytesAndBack) {
    const std::string bytes = ByteArrayUtil::ToByteArray<Thing>(Thing{7, nullptr});
    EXPECT_EQ(ByteArrayUtil::FromByteArray<Thing>(bytes)->value, 7);
    EXPECT_THROW(ByteArrayUtil::FromByteArray<Box>(bytes), engine::DataError);
    EXPECT_FALSE(ByteArrayUtil::FromByteArray<Thing>(ByteArrayUtil::ToByteArray<Thing>({})));
}

TEST(Copies, ShareNothingWithTheOriginalButKeepItsShape) {
    Box box;
    auto first = std::make_shared<Thing>(Thing{1, nullptr});
    // The two things point at each other. A copy that did not remember what it had already copied
    // would follow this ring without end, and would also turn the repeated entries into separate
    // objects.
    first->next = std::make_shared<Thing>(Thing{2, first});
    box.things = {first, first->next, first, nullptr};
    box.byName["first"] = first;

    const Box copy = DeepClone(box);
    EXPECT_NE(copy.things[0], first);
    EXPECT_EQ(copy.things[0], copy.things[2]);
    EXPECT_EQ(copy.things[0], copy.byName.at("first"));
    EXPECT_EQ(copy.things[0]->next, copy.things[1]);
    EXPECT_EQ(copy.things[1]->next, copy.things[0]);
    copy.things[1]->value = 5;
    EXPECT_EQ(box.things[1]->value, 2);

    // Shared pointers in a ring keep each other alive, so the rings of the original and of the
    // copy are both opened before they go out of scope.
    first->next->next = copy.things[1]->next = nullptr;
    copy.things[0]->next = nullptr;
}
