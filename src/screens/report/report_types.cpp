/*
 * Puts the problem report form and both log components into the engine's type registry.
 */
#include "engine/core/type_registry.h"
#include "screens/report/log_viewer.h"
#include "screens/report/problem_report.h"

namespace Tavro::Gameplay::Halvane {

void RegisterReportTypes(Engine::TypeRegistry& types) { types.Add<UIProblemReport, LogViewer, ReporterHelper>(); }

}  // namespace Tavro::Gameplay::Halvane
