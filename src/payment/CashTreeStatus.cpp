#include "payment/CashTreeStatus.h"
#include "server/client/model/ServerModel.h"

bool CashTreeStatus::IsRunning()
{
    return ServerModel::Instance().cash_tree->IsEnabled();
}

bool CashTreeStatus::WasCollectedToday()
{
    const ServerModel& model = ServerModel::Instance();
    return DateTime::Parse(model.cash_tree->last_recv_date).value_or(DateTime()) >=
           model.localServerTime().Midnight();
}

float CashTreeStatus::Worth(int inDiscountPercent)
{
    return inDiscountPercent >= 100 ? 0 : 100.f / float(100 - inDiscountPercent);
}
