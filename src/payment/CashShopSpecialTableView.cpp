#include "ui/MRVBaseTableView.h"

/// A row of special offers to be pushed sideways. No shop has one.
class CashShopSpecialTableView : public MRVHorizontalTableView {};

COMPONENT(CashShopSpecialTableView);
