/** What people call the columns of their lists, written as `plainName` writes them. */
export const HEADER_ALIASES: Readonly<Record<string, string>> = {
  name: "name item itemname product productname description particulars stockitem",
  categoryId: "category group itemgroup stockgroup",
  sellingPrice: "sellprice sellingprice price rate salesrate salerate saleprice retailprice srate sprice sp",
  purchasePrice:
    "costprice cost purchaseprice purchaserate purrate purprice buyingprice landedcost prate pprice cp",
  gstRate: "gst gstrate gstpercent tax taxrate taxpercent igst igstrate vat",
  openingStock: "stock openingstock qty quantity onhand closingstock balance",
  barcode: "barcode ean upc scancode",
  hsnCode: "hsn hsncode sac hsnsac",
  mrp: "mrp maximumretailprice listprice printedprice",
  minSellingPrice: "minprice minsellingprice minimumprice floorprice",
  brand: "brand make manufacturer company",
  uom: "unit uom units measure unitofmeasure",
  model: "model modelno modelnumber",
  aliasCode: "alias aliascode shortcode itemcode sku code",
  displayName: "displayname printname billname",
  rackLocation: "rack racklocation shelf bin location",
  lowStockAlertQty: "lowstock lowstockalert reorderlevel reorderpoint minstock minimumstock minqty",
  internalNotes: "notes remarks internalnotes comment",
  itemType: "itemtype producttype",
  gstType: "gsttype taxtype inclusiveexclusive",
  costPriceType: "costtype costpricetype costgsttype purchasetaxtype",
  accountNumber: "accountno acno bankaccountno",
  ifscCode: "ifsccode",
  phone: "mobile mobileno mobilenumber phoneno contactno contactnumber whatsapp",
};

/** Say little by themselves: beside a plainer name, "Rate" is not the selling price. */
export const VAGUE_NAMES: ReadonlySet<string> = new Set(
  "name item description group price rate cost gst tax stock qty quantity balance company unit units code location".split(
    " ",
  ),
);

/** What may stand beside "Rate" or "Price" when it is the selling price. "D. Rate" or "Net Price" may be another. */
export const PLAIN_PRICE_WORDS: ReadonlySet<string> = new Set(
  "per unit each pc pcs piece kg inr rs rupees in our shop retail new current incl inclusive excl exclusive with without of gst tax item product".split(
    " ",
  ),
);

/** Beside a known name these make it something else: "Purchase Amt Rate" is no price, "Reorder Qty" no stock, half a tax no tax. */
export const TURNING_WORDS: ReadonlySet<string> = new Set(
  (
    "pur purch purchase purchased buy buying cost dealer wholesale landing landed min minimum max maximum reorder order " +
    "disc discount margin profit value amount amt date cgst sgst utgst cess sale sales sold"
  ).split(" "),
);
