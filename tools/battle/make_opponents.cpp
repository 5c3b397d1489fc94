// Makes the table of recorded opponents from their descriptions in content/tables/opponents.json.

#include <filesystem>
#include <iostream>
#include <stdexcept>

#include "foundation/files.h"
#include "tables/battle_data.h"
#include "tables/table_writer.h"
#include "tools/battle/opponents.h"

using namespace Tavro;
using namespace Tavro::Gameplay::AttributeData;

int main(int count, char** arguments) {
    if (count != 4) {
        std::cerr << "make_opponents OPPONENTS.json TABLES_FOLDER OUTPUT.xml\n";
        return 2;
    }
    try {
        LoadGameData(arguments[2]);  // the tests tell what is wrong with the others; this one isn't there yet
        const auto descriptions = Foundation::ReadFile(arguments[1]);
        if (!descriptions) throw std::runtime_error("can't be read");
        const auto rows = Tools::RecordOpponents(Foundation::Json::Parse(*descriptions));
        if (!Foundation::WriteFile(arguments[3], WriteTable(rows)))
            throw std::runtime_error(std::string("can't write ") + arguments[3]);
    } catch (const std::exception& error) {
        std::cerr << arguments[1] << ": " << error.what() << "\n";
        return 1;
    }
}
