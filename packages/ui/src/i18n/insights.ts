/** Insights screen and insight messages. */
export const insights = {
  marginHidden: "Profit and margin insights are hidden because you do not have permission to see cost.",
  loadError: "Couldn't load your insights",
  title: "Insights",
  meta: "Everything on your dashboard, and more",
  noPermission: "You do not have permission to view insights.",
  noComparisons: "Not enough history to compare periods yet. Trends start after about two weeks of billing.",
  comparison: {
    whole: "vs {from} - {to}",
    partial: "vs {from} - {to}, same days",
    partialToday: "vs yesterday, same time",
    none: "No earlier period to compare with",
  },
  noHistory: {
    body: "Once your shop has about two weeks of billing, we can compare periods and tell you what is changing.",
    title: "Not enough history yet",
  },
  msg: {
    "sales.up-profit-down": {
      title: "Sales rose {salesPct}%, but profit fell {profitPct}%.",
      detail:
        "You made {profitDrop} less profit than last period. Higher discounts or higher purchase costs are the usual reasons - the cards below show which.",
    },
    "sales.up": { title: "Sales are up {pct}%, a gain of {amount}." },
    "sales.down": {
      title: "Sales are down {pct}%, a drop of {amount}.",
      detail: "Check which products and customers slowed down.",
    },
    "sales.profit-up": { title: "Profit is up {pct}%, a gain of {amount}." },
    "sales.profit-down": { title: "Profit is down {pct}%, a drop of {amount}." },
    "sales.margin-up": { title: "Your margin improved from {from}% to {to}%." },
    "sales.margin-down": {
      title: "Your margin slipped {points} points, from {from}% to {to}%.",
      detail: "You are keeping less of every rupee you sell than you were.",
    },
    "sales.avg-bill-up": { title: "Customers are spending more: the average bill went from {from} to {to}." },
    "sales.avg-bill-down": { title: "The average bill fell from {from} to {to}." },
    "sales.category-growing": {
      title: "{category} is your fastest-growing category, up {pct}%.",
      detail: "It brought in {amount} this period.",
    },
    "sales.category-declining": { title: "{category} sales fell {pct}% this period." },
    "sales.recent-slump": {
      title: "Sales have dropped sharply in the last few days.",
      detail:
        "The last three days averaged {recentAvg} a day against {baselineAvg} earlier in the period - down {pct}%.",
    },
    "sales.discount-high": { title: "You gave {amount} in discounts - {pct}% of what you billed." },
    "sales.discount-up": {
      title: "Discounts are up {pct}%, to {amount}.",
      detail: "That is roughly {impact} of profit given away compared with last period.",
    },
    "sales.return-rate-high": {
      title: "Returns are high: {amount} across {count} returns, or {pct}% of sales.",
    },
    "sales.returns-up": { title: "Returns are up {pct}%, to {amount}." },
    "sales.return-concentrated": {
      title: "{item} is behind {pct}% of everything returned.",
      detail: "{qty} units came back. Worth checking the stock or the supplier.",
    },
    "products.fastest-selling": {
      title: "{item} is your fastest-selling product: {perDay} units a day.",
      detail: "{total} units sold, bringing in {revenue}.",
    },
    "products.top-revenue": { title: "{item} brought in the most money: {revenue}." },
    "products.top-profit": { title: "{item} made you the most profit: {profit}." },
    "products.top-margin": {
      title: "{item} has your best margin at {margin}%.",
      detail: "It brought in {revenue}. Selling more of it earns more per rupee than anything else.",
    },
    "products.growing": { title: "{item} is growing fast - up {pct}% to {revenue}." },
    "products.declining": { title: "{item} sales fell {pct}% this period." },
    "products.high-returns": {
      title: "{item} is coming back too often: {pct}% of what you sold was returned.",
      detail: "{qty} units, worth {value}.",
    },
    "products.discount-squeezing-margin": {
      title: "Discounts on {item} have cut its margin to {margin}%.",
      detail: "You gave away {discount} on it. At this rate it is barely worth selling.",
    },
    "products.cost-rising": {
      title: "{item} now costs you {to}, up from {from}.",
      detail: "That is {perUnit} less profit on every unit unless you raise the price.",
    },
    "inventory.running-out": {
      title: "{item} runs out in about {days} days.",
      detail:
        "You have {stock} left and sell about {perDay} a day. {others} other products are also running low.",
    },
    "inventory.reorder-soon": {
      title: "{count} products need reordering in the next two weeks.",
      detail: "{item} is the closest, with about {days} days left.",
      plural: "count",
      titleOne: "{item} needs reordering - about {days} days of stock left.",
      detailOne: "",
    },
    "inventory.below-alert-level": {
      title: "{count} products are at or below the stock level you set.",
      detail: "{item} is one of them.",
      plural: "count",
      titleOne: "{item} is at or below the stock level you set.",
      detailOne: "",
    },
    "inventory.dead-stock": {
      title: "{value} of stock has not sold in {days} days.",
      detail:
        "{count} products are sitting still. The biggest is {item} at {itemValue}. A discount or an offer could free that money up.",
    },
    "inventory.slow-moving": {
      title: "{value} of stock is moving slowly - no sales in {days} days.",
      detail: "{count} products. Worth watching before it becomes dead stock.",
    },
    "inventory.building-up": {
      title: "You are buying faster than you are selling.",
      detail:
        "You bought {purchased} of stock but only sold {sold} worth - {excess} more went in than came out. Your money is going into the shelves.",
    },
    "people.top-salesperson": {
      title: "{person} sold the most: {revenue} across {bills} bills.",
      plural: "bills",
      titleOne: "{person} sold the most: {revenue} on 1 bill.",
    },
    "people.profit-leader-differs": {
      title: "{person} made you the most profit - {profit} - even though {other} sold more.",
      detail:
        "{person} brought in {revenue}, {other} brought in {otherRevenue}. Whatever {person} is doing is worth copying.",
    },
    "people.top-average-bill": { title: "{person} has the highest average bill at {average}." },
    "people.fastest-growing": { title: "{person} is growing fastest - up {pct}% to {revenue}." },
    "people.high-discount": {
      title: "{person} is discounting more than the rest of the team: {pct}% against {teamPct}%.",
      detail: "That is {amount} given away.",
    },
    "people.salesperson-returns": {
      title: "{person} has the most returns: {pct}% of what they sold, worth {amount}.",
    },
    "people.busiest-cashier": {
      title: "{person} handled the most bills: {bills}.",
      detail: "Worth {revenue} in total.",
      plural: "bills",
      titleOne: "{person} handled the most bills: 1.",
    },
    "people.cashier-returns": { title: "Returns on {person}’s bills are high: {pct}%, worth {amount}." },
    "people.unusual-voids": {
      title: "{person} cancelled {count} bills - {pct}% of theirs, against {shopPct}% for the shop.",
      detail: "Usually just a busy counter. Worth a look if it keeps up.",
    },
    "people.busiest-counter": {
      title: "Counter {counter} handled the most bills: {bills}.",
      detail: "Worth {revenue}.",
    },
    "customers.top-customer": {
      title: "{customer} is your biggest customer: {revenue} across {bills} bills.",
      plural: "bills",
      titleOne: "{customer} is your biggest customer: {revenue} on 1 bill.",
    },
    "customers.concentration": { title: "Your top {count} customers brought in {pct}% of sales." },
    "customers.concentration-risk": {
      title: "Your top {count} customers are {pct}% of your sales - {revenue}.",
      detail: "If one or two stopped buying it would hurt. Worth building up the rest.",
    },
    "customers.profit-leader-differs": {
      title: "{customer} earns you the most profit: {profit}.",
      detail: "{other} spends more, but {customer} is worth more to you.",
    },
    "customers.new-vs-returning": {
      title: "{newCount} new customers and {returningCount} regulars bought from you.",
      detail: "New customers were {newPct}% of buyers and brought in {newRevenue}.",
    },
    "customers.lapsed-regulars": {
      title: "{count} regular customers have not bought in {days} days.",
      detail:
        "They are worth {atRisk} between them. {customer} is the biggest, at {topValue}. A call or a message might bring them back.",
    },
    "customers.most-frequent": {
      title: "{customer} shops with you most often: {bills} bills.",
      detail: "Worth {revenue}.",
      plural: "bills",
      titleOne: "{customer} shops with you most often: 1 bill.",
    },
    "customers.high-discount": {
      title: "{customer} gets the most discount: {amount}, or {pct}% of their bills.",
    },
    "money.receivables-outstanding": {
      title: "Customers owe you {amount}.",
      detail: "Spread across {customers} customers.",
      plural: "customers",
      detailOne: "All of it from one customer.",
    },
    "money.receivables-overdue": {
      title: "{amount} is overdue by more than {days} days.",
      detail:
        "That is {share}% of everything owed to you, from {customers} customers. This is the money to chase first.",
      plural: "customers",
      detailOne:
        "That is {share}% of everything owed to you, from one customer. This is the money to chase first.",
    },
    "money.largest-debtor": {
      title: "{customer} owes you the most: {amount} across {invoices} bills.",
      detail: "That is {share}% of everything you are owed.",
      plural: "invoices",
      titleOne: "{customer} owes you the most: {amount} on 1 bill.",
    },
    "money.payables-outstanding": {
      title: "You owe suppliers {amount}.",
      detail: "Spread across {suppliers} suppliers.",
      plural: "suppliers",
      detailOne: "All of it to one supplier.",
    },
    "money.payables-overdue": {
      title: "{amount} is already due to suppliers.",
      detail: "Owed to {suppliers} suppliers. Paying late can cost you your credit terms.",
      plural: "suppliers",
      detailOne: "Owed to one supplier. Paying late can cost you your credit terms.",
    },
    "money.largest-creditor": {
      title: "You owe {supplier} the most: {amount} across {bills} bills.",
      plural: "bills",
      titleOne: "You owe {supplier} the most: {amount} on 1 bill.",
    },
    "money.purchases-up": { title: "You bought {pct}% more stock this period - {amount}." },
    "money.purchases-down": { title: "You bought {pct}% less stock this period - {amount}." },
    "money.supplier-concentration": {
      title: "{pct}% of your buying goes to {supplier}.",
      detail:
        "{amount} this period. If their prices rise or they run short, it affects most of your shelves.",
    },
  },
  empty: {
    body: "Your shop is running normally for this period.",
    title: "Nothing needs your attention",
  },
  topic: {
    all: "All",
    sales: "Sales",
    products: "Products",
    inventory: "Stock",
    people: "Staff",
    customers: "Customers",
    money: "Money",
  },
  noTopic: {
    title: "Nothing to report here",
    body: "No insights for this topic in this period.",
  },
  severity: {
    attention: "Needs attention",
    watch: "Watch",
    opportunity: "Opportunities",
    good: "Good news",
  },
  metric: {
    sales: "Sales",
    profit: "Profit",
    margin: "Margin",
    avgBill: "Average bill",
    discount: "Discounts given",
    returns: "Returns",
    receivables: "Customers owe you",
    payables: "You owe suppliers",
    purchases: "Purchases",
  },
  action: {
    viewSales: "See item-wise sales",
    viewProfit: "See bill-wise profit",
    viewItemSales: "See item sales",
    viewItemProfit: "See item-wise profit",
    viewCategories: "See category sales",
    viewDiscounts: "See discounts",
    viewReturns: "See returns",
    viewDeadStock: "See dead stock",
    viewLowStock: "See low stock",
    reorder: "Create a purchase order",
    viewPurchases: "See purchases",
    viewSalespeople: "See sales by person",
    viewCounters: "See sales by counter",
    viewCustomers: "See customers",
    viewCustomerProfit: "See customer-wise profit",
    viewReceivables: "See receivables",
    viewPayables: "See payables",
  },
};
