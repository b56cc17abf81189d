#pragma once

#include "data/api/BaseEntity.h"

// The album of the stories that a player may read again.

namespace N7::Entities {

struct BookData {
    int64_t id = 0, master_id = 0;
    bool watched = false;
    RECORD(BookData, id, master_id, watched)
};

struct AlbumListEntity : BaseEntity<AlbumListEntity> {
    engine::OrderedMap<std::string, BookData> adventure_books;
    RECORD(AlbumListEntity, adventure_books)
};

// Tells that the player watches a story.
struct AlbumReadEntity : BaseEntity<AlbumReadEntity> {
    struct Request {
        int64_t id = 0;  // of the book
        RECORD(Request, id)
    };
    BookData adventure_book;
    RECORD(AlbumReadEntity, adventure_book)
};

// Tells that the player has seen what is new in a sub-category; -1 stands for all of the category.
struct AlbumBadgeShowEntity : BaseEntity<AlbumBadgeShowEntity> {
    struct Request {
        int32_t category_id = 0, sub_category_id = 0;
        RECORD(Request, category_id, sub_category_id)
    };
    RECORD(AlbumBadgeShowEntity)
};

}  // namespace N7::Entities
