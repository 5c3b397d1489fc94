/*
 * Keeps the program's one table source, which it doesn't own, and asks it for paths such as
 * "AttributeData/VoucherAttrData.xml" for the name "VoucherAttrData". Without a source the
 * callback runs at once, with no content.
 */
#include "tables/table_source.h"

#include "foundation/files.h"
#include "foundation/format.h"

namespace Tavro::Gameplay::AttributeData {
namespace {

ITableSource*& Source() {
    static ITableSource* source = nullptr;
    return source;
}

}  // namespace

void FolderTableSource::Load(const std::string& path, OnFile onFile) { onFile(Foundation::ReadFile(_folder / path)); }

void SetTableSource(ITableSource* source) { Source() = source; }

void LoadTableFile(std::string_view xmlFileName, ITableSource::OnFile onFile) {
    if (!Source()) return onFile(std::nullopt);
    Source()->Load(Foundation::Format("{0}{1}.xml", "AttributeData/", xmlFileName), std::move(onFile));
}

}  // namespace Tavro::Gameplay::AttributeData
