#pragma once

// For the sources that describe the columns of row types, each named once:
//     TABLE_COLUMNS(InitCardsAttrData, COLUMN(ID), COLUMN(Name), COLUMN(Class), LIST(CardId, 10))

#define TABLE_COLUMNS(RowType, ...)                                    \
    const std::vector<Column<RowType>>& RowType::Columns() {           \
        using Row = RowType;                                           \
        static const std::vector<Column<Row>> columns = {__VA_ARGS__}; \
        return columns;                                                \
    }

#define COLUMN(Name) \
    { #Name, &Row::Name }
/// Numbered elements from 1 to Last.
#define LIST(Name, Last) \
    { #Name, &Row::Name, 1, Last }
#define AUTHORING_COLUMN(Name) \
    { #Name, &Row::Name, 0, 0, true }
#define AUTHORING_LIST(Name, Last) \
    { #Name, &Row::Name, 1, Last, true }
