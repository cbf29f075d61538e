// What was paid for in an event follows it from turn to turn.
#include "save/Search.h"
#include "save/events/Turns.h"
#include "save/store/Purchases.h"

namespace {
// What came after its turn's end. So did a pass that was paid for twice, as on two devices.
std::vector<Payment> TakeLate(std::vector<Payment>& paid, DateTime closed) {
    std::vector<Payment> inTime, late;
    for (const Payment& payment : paid) {
        auto process = Purchases::ProcessOf(payment);
        bool isSpare = process && process->ComesOnce && std::ranges::count(inTime, payment.Product, &Payment::Product);
        (payment.At < closed && !isSpare ? inTime : late).push_back(payment);
    }
    paid = std::move(inTime);
    return late;
}

const Subscription closes = On::TurnCloses.Listen([](const ClosingTurn& turn) {
    turn.Late.Paid = TakeLate(turn.Paid, turn.Closed);
    Purchases::Reassign(turn.Late.Paid, turn.Next);
    for (const Payment& payment : turn.Late.Paid)
        if (auto process = Purchases::ProcessOf(payment)) turn.Late.Tokens += turn.Event.TokensIn(process->Reward);
});

const Subscription moves =
    On::TurnMoves.Listen([](const TurnMove& move) { Purchases::Reassign(move.Event, move.From, move.To); });

const Subscription changes = On::TurnsChange.Listen([] {
    for (const Payment& payment : Purchases::GrantedPayments()) {
        std::optional<PurchaseProcess> process = Purchases::ProcessOf(payment);
        if (process && process->Event && EventKind::Of(*process->Event).TakesTurns()) process->Unlock(payment);
    }
});
}  // namespace
