/** What people call the columns of their lists, written as `plainName` writes them. */
const COLUMN_NAMES: Readonly<Record<string, string>> = {
  categoryId: "category group itemgroup stockgroup maincategory categoryname groupname under department",
  sellingPrice:
    "sellprice sellingprice price rate salesrate salerate saleprice salesprice sellingrate standardrate retailprice retailrate srate sprice sp",
  purchasePrice:
    "costprice cost purchaseprice purchaserate purchasecost purrate purprice purcrate purcprice buyingprice landedcost landingcost landingprice landingrate landing prate pprice cp ptr",
  gstRate:
    "gst gstrate gstpercent tax taxrate taxpercent igst igstrate vat cgstsgst gstcategory gstslab gstgroup gstclass gstname taxcategory taxgroup taxslab taxclass taxname rateofgst rateoftax",
  openingStock:
    "stock openingstock qty quantity onhand stockonhand closingstock balance balqty balstock unitinstock stk clstk closingstk",
  barcode: "barcode ean upc scancode",
  hsnCode: "hsn hsncode sac hsnsac",
  mrp: "mrp maximumretailprice listprice printedprice maxretailprice",
  minSellingPrice: "minprice minsellingprice minsaleprice minimumprice floorprice",
  brand: "brand make manufacturer company",
  uom: "unit uom uqc measure unitofmeasure unitofmeasurement measuringunit per",
  model: "model modelno modelnumber",
  aliasCode: "alias aliascode shortcode itemcode itemno sku code",
  displayName: "displayname printname billname",
  rackLocation: "rack racklocation shelf bin location",
  lowStockAlertQty: "lowstock lowstockalert reorderlevel reorderpoint minstock minimumstock minqty",
  internalNotes: "notes remarks internalnotes comment note",
  itemType: "itemtype producttype",
  gstType:
    "gsttype taxtype inclusiveexclusive inclusiveoftax inclusiveofgst taxinclusive gstinclusive taxincluded gstincluded " +
    "includestax includesgst includingtax includinggst pricetype",
  costPriceType: "costtype costpricetype costgsttype purchasetaxtype",
  imageFile: "photo image picture photoname imagefile imagename",
  accountNumber: "accountno acno acnumber accno bankaccountno bankaccountnumber bankacno",
  ifscCode: "ifsccode ifscode",
  phone:
    "mobile mobileno mobilenumber mobilephone phoneno phonenumber contact contactno contactnumber whatsapp telephone phno ph mobno mob cellno tel telno landline",
  email: "emailid emailaddress mailid",
  gstin: "gst gstno gstnumber gstinno gstinuin gstregistrationno gstregnno gstregistrationnumber",
  companyName:
    "companyname company firm firmname businessname tradename tradelegalname legalname shopname shop",
  addressLine1: "address address1 billingaddress street",
  addressLine2: "address2",
  city: "town village",
  area: "area locality",
  notes: "note remark remarks comment",
  code: "suppliercode vendorcode vendorid partycode",
  bankName: "bank",
  upiId: "upi vpa",
  creditDays: "creditperiod paymentterm",
  pincode: "pin zip zipcode postalcode",
  openingBalance:
    "openingbalance opbalance opbal balance bal closingbalance currentbalance outstanding balancedue dueamount amountdue pendingamt dueamt balanceamount balanceamt due debit receivable toreceive tocollect youllget youwillget dr pending pendingamount baki udhaar",
};

const GOODS_NAMES =
  "name item itemname product productname description particulars stockitem nameofitem nameofproduct itemdescription productdescription descriptionofgoods particular article medicine medicinename";
const PARTY_NAMES =
  "name party partyname customer customername client clientname supplier suppliername vendor vendorname ledger ledgername nameofledger accountname nameofparty nameofcustomer nameofsupplier distributor distributorname dealer dealername farmername displayname contactname particulars";

/** What the words of Hindi headings mean, a line each. */
const HINDI_WORDS = [
  "item वस्तु सामान माल आइटम उत्पाद",
  "name नाम",
  "description विवरण",
  "rate दर रेट भाव",
  "price मूल्य कीमत दाम",
  "sale बिक्री विक्रय",
  "purchase खरीद खरीदी क्रय",
  "cost लागत",
  "mrp एमआरपी",
  "gst जीएसटी",
  "tax कर टैक्स",
  "hsn एचएसएन",
  "unit इकाई यूनिट",
  "qty मात्रा",
  "stock स्टॉक स्टाक",
  "barcode बारकोड",
  "code कोड",
  "category श्रेणी",
  "brand ब्रांड",
  "company कंपनी",
  "customer ग्राहक",
  "supplier सप्लायर",
  "party पार्टी",
  "shop दुकान",
  "mobile मोबाइल",
  "phone फोन",
  "number नंबर",
  "address पता",
  "city शहर",
  "village गांव",
  "balance बकाया शेष",
  "udhaar उधार उधारी",
].map((line) => line.split(" "));
const SMALL_WORDS = ["का", "की", "के"];

/** What a word of a heading in Hindi means; the dot below a letter is often left out. */
export function inEnglish(word: string): readonly string[] | undefined {
  const plain = word.normalize("NFD").replaceAll("\u093c", "");
  if (SMALL_WORDS.includes(plain)) return [];
  return HINDI_WORDS.find((line) => line.includes(plain))?.slice(0, 1);
}

export const namesOfColumn = (key: string, isOfGoods: boolean): readonly string[] =>
  (key === "name" ? (isOfGoods ? GOODS_NAMES : PARTY_NAMES) : (COLUMN_NAMES[key] ?? "")).split(" ");

const words = (text: string): ReadonlySet<string> => new Set(text.split(" "));

/** Say little by themselves: beside other words they count only where those leave them as they are. */
export const VAGUE_NAMES = words(
  "name item product description itemdescription productdescription descriptionofgoods particulars particular article medicine category group price rate " +
    "cost gst tax igst gstcategory gstslab gstgroup gstclass gstname taxcategory taxgroup taxslab taxclass taxname stock qty " +
    "quantity balance bal due outstanding debit company firm unit measure per code location contact party customer client " +
    "supplier vendor distributor dealer ledger type dr pending bank accountname",
);

/** "Item GST" is the GST, "Product Unit" the unit. */
const DESCRIBING =
  "item product goods article sku our shop the of in on current default main primary base usage stock";
const BESIDE: Readonly<Record<string, ReadonlySet<string>>> = {
  name: words("the of full list"),
  // "D. Rate" or "Net Price" may be another price than that of the shelf.
  money: words(
    `${DESCRIBING} per unit each pc pcs piece kg inr rs rupee retail new incl including inclusive excl excluding exclusive with without before plus extra and all`,
  ),
  gstRate: words(
    `${DESCRIBING} unit sale sales rate percent per age percentage total output hsn gst tax igst`,
  ),
  qty: words(`${DESCRIBING} hand op opening closing available total now qty quantity balance`),
  openingBalance: words(
    `${DESCRIBING} opening closing old previous total net amount rs inr balance due party customer dr debit`,
  ),
};
const BESIDE_OTHERS = words(`${DESCRIBING} sale sales name no`);

export const wordsBeside = ({ key, kind }: { key: string; kind: string }): ReadonlySet<string> =>
  BESIDE[key] ?? BESIDE[kind] ?? BESIDE_OTHERS;

/** Beside a known name these make it something else: "Stock Value" is no stock, "Reorder Qty" neither, half a tax no tax. */
export const TURNING_WORDS = words(
  "pur purch purchase purchased buy buying cost dealer wholesale landing landed min minimum max maximum reorder order " +
    "disc discount margin profit value amount amt date type cgst sgst utgst cess sold credit cr advance limit",
);

/** What there is now counts, and not what the year began with; a mobile phone gets messages, another one none. */
export const PREFERRED: Readonly<Record<string, RegExp>> = {
  phone: /^\W*(?:mob|cell|whatsapp)/i,
  openingStock: /closing|current|available|hand/i,
  openingBalance: /^(?!.*\bop)/i,
};
