// The command of test scripts that sets how purchases in the simulated store end.
#include "engine/script/Script.h"
#include "services/store/SimulatedStore.h"

namespace {
// New purchases read this when they start. Payments that are already pending keep checking it and
// complete as soon as it is no longer Pending.
SimulatedStoreResult simulatedResult = SimulatedStoreResult::Ask;

void ReadResult(ScriptWords& words) {
    using enum SimulatedStoreResult;
    static const std::map<std::string, SimulatedStoreResult> results = {
        {"ask", Ask},           {"buy", Buy},       {"cancel", Cancel}, {"fail", Fail},           {"pending", Pending},
        {"late", ReportedLate}, {"silent", Silent}, {"forged", Forged}, {"twice", ReportedTwice},
    };
    const auto newResult = results.find(words.ReadNextText());
    // Throws before the assignment, so a misspelled word keeps the earlier result.
    if (newResult == results.end()) throw ScriptError{"unknown result of a purchase"};
    simulatedResult = newResult->second;
}
// The result lives only in memory and begins as Ask in each run, so a script's choice lasts across
// a restart only if the command is repeated.
const ScriptCommand store("store ask|buy|cancel|fail|pending|late|twice|silent|forged",
                          "sets how purchases end; by default, the store asks: tap StoreDialog/btnPay", ReadResult,
                          ScriptCommand::RepeatedAfterRestart);
}  // namespace

void SetSimulatedStoreResult(SimulatedStoreResult result) { simulatedResult = result; }
SimulatedStoreResult GetSimulatedStoreResult() { return simulatedResult; }
