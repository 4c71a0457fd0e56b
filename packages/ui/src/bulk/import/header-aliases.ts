/** What people call the columns of their lists, written as `plainName` writes them. */
const COLUMN_NAMES: Readonly<Record<string, string>> = {
  categoryId: "category group itemgroup stockgroup maincategory categoryname groupname under department",
  sellingPrice:
    "sellprice sellingprice price rate salesrate salerate saleprice salesprice sellingrate standardrate retailprice retailrate srate sprice sp",
  purchasePrice:
    "costprice cost purchaseprice purchaserate purchasecost purrate purprice purcrate purcprice buyingprice landedcost landingcost landingprice landingrate landing prate pprice cp ptr",
  gstRate:
    "gst gstrate gstpercent tax taxrate taxpercent igst igstrate vat cgstsgst gstcategory gstslab gstgroup gstclass gstname taxcategory taxgroup taxslab taxclass taxname rateofgst rateoftax hsnrate",
  openingStock:
    "stock openingstock qty quantity onhand stockonhand closingstock balance balqty balstock unitinstock stk clstk closingstk",
  barcode: "barcode ean upc scancode",
  hsnCode: "hsn hsncode sac hsnsac",
  mrp: "mrp maximumretailprice listprice printedprice maxretailprice",
  minSellingPrice: "minprice minsellingprice minsaleprice minimumprice floorprice",
  brand: "brand make manufacturer company",
  uom: "unit uom uqc measure unitofmeasure unitofmeasurement measuringunit per",
  model: "model modelno modelnumber size colour color shade variant",
  aliasCode: "alias aliascode shortcode itemcode itemno sku code",
  displayName: "displayname printname billname",
  rackLocation: "rack racklocation shelf bin location",
  lowStockAlertQty: "lowstock lowstockalert reorderlevel reorderpoint minstock minimumstock minqty",
  internalNotes: "notes remarks internalnotes comment note",
  itemType: "itemtype producttype",
  gstType:
    "gsttype taxtype inclusiveexclusive inclusiveoftax inclusiveofgst taxinclusive gstinclusive taxincluded gstincluded " +
    "includestax includesgst includingtax includinggst pricetype",
  costPriceType:
    "costtype costpricetype costgsttype purchasetaxtype costincludesgst costpriceincludesgst purchasepriceincludesgst",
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
    "openingbalance opbalance opbal balance bal closingbalance currentbalance outstanding balancedue dueamount amountdue pendingamt dueamt balanceamount balanceamt due debit receivable toreceive tocollect youllget youwillget dr pending pendingamount baki baaki udhaar udhar udhari",
};

/**
 * Plain names that make a heading the "name" column in a list of goods, parted by single spaces
 * because namesOfColumn splits on them. "name" and "particulars" stand in PARTY_NAMES too, so a
 * heading alone does not tell goods from parties; the flag passed to namesOfColumn does.
 */
const GOODS_NAMES =
  "name item itemname product productname description particulars stockitem nameofitem nameofproduct itemdescription productdescription descriptionofgoods particular article medicine medicinename";
/**
 * The same for lists of customers and suppliers. Words such as "supplier" belong here and not
 * among the goods: in a list of items "Supplier Name" tells who delivers, and taking it for the
 * item's name would fill the wrong column.
 */
const PARTY_NAMES =
  "name party partyname customer customername client clientname supplier suppliername vendor vendorname ledger ledgername nameofledger accountname nameofparty nameofcustomer nameofsupplier distributor distributorname dealer dealername farmername displayname contactname particulars";

/** The sign for a dot below a letter is often left out. */
const plainWord = (word: string) => word.normalize("NFD").replace(/[\u093c\u09bc\u0abc\u0a3c]/g, "");

/** What the words of headings in Indian languages mean, a line each. */
const INDIAN_WORDS = [
  "item वस्तु सामान माल आइटम उत्पाद वस्तू वस्तूचे मालाचे उत्पादन उत्पादनाचे વસ્તુ વસ્તુનું માલ માલનું આઇટમ ਵਸਤੂ ਆਈਟਮ পণ্য পণ্যের আইটেম பொருள் பொருளின் వస్తువు ఐటమ్ ವಸ್ತು ವಸ್ತುವಿನ ഇനം സാധനം",
  "name नाम नाव નામ ਨਾਮ ਨਾਂ নাম பெயர் పేరు ಹೆಸರು പേര്",
  "description विवरण",
  "rate दर रेट भाव દર ભાવ ਰੇਟ ਭਾਅ রেট দর రేటు ದರ നിരക്ക്",
  "price मूल्य कीमत दाम किंमत કિંમત ਕੀਮਤ দাম মূল্য விலை ధర ಬೆಲೆ വില",
  "sale बिक्री विक्रय विक्री વેચાણ ਵਿਕਰੀ বিক্রয় বিক্রি விற்பனை అమ్మకం అమ్మకపు ಮಾರಾಟ വിൽപ്പന വില്പന",
  "purchase खरीद खरीदी क्रय खरेदी ખરીદ ખરીદી ਖਰੀਦ ক্রয় கொள்முதல் కొనుగోలు ಖರೀದಿ വാങ്ങൽ വാങ്ങിയ",
  "cost लागत",
  "mrp एमआरपी એમઆરપી எம்ஆர்பி",
  "gst जीएसटी જીએસટી ਜੀਐਸਟੀ জিএসটি ஜிஎஸ்டி జీఎస్టీ జిఎస్టి ಜಿಎಸ್ಟಿ ജിഎസ്ടി",
  "tax कर टैक्स કર વેરો ટેક્સ ਟੈਕਸ ਕਰ কর ট্যাক্স வரி పన్ను ತೆರಿಗೆ നികുതി",
  "hsn एचएसएन",
  "unit इकाई यूनिट एकक युनिट એકમ યુનિટ ਇਕਾਈ ਯੂਨਿਟ একক ইউনিট அலகு యూనిట్ ಘಟಕ ಯೂನಿಟ್ യൂണിറ്റ്",
  "qty मात्रा",
  "stock स्टॉक स्टाक साठा સ્ટોક જથ્થો ਸਟਾਕ স্টক இருப்பு స్టాక్ ಸ್ಟಾಕ್ ದಾಸ್ತಾನು സ്റ്റോക്ക്",
  "barcode बारकोड",
  "code कोड",
  "category श्रेणी",
  "brand ब्रांड",
  "company कंपनी",
  "customer ग्राहक ग्राहकाचे ગ્રાહક ગ્રાહકનું ਗਾਹਕ গ্রাহক গ্রাহকের வாடிக்கையாளர் కస్టమర్ ಗ್ರಾಹಕ ഉപഭോക്താവ്",
  "supplier सप्लायर",
  "party पार्टी",
  "shop दुकान",
  "mobile मोबाइल मोबाईल મોબાઇલ મોબાઈલ ਮੋਬਾਈਲ মোবাইল மொபைல் கைபேசி మొబైల్ ಮೊಬೈಲ್ മൊബൈൽ",
  "phone फोन",
  "number नंबर",
  "address पता पत्ता",
  "city शहर",
  "village गांव",
  "balance बकाया शेष बाकी थकबाकी શેષ બાકી ਬਾਕੀ বাকি বকেয়া நிலுவை பாக்கி బాకీ బకాయి ಬಾಕಿ ബാക്കി",
  "udhaar उधार उधारी ઉધાર",
  "debit नामे",
  "credit जमा જમા ਜਮ੍ਹਾ জমা வரவு జమ ಜಮಾ",
  "amount राशि रकम રકમ",
  "get लेना",
  "give देना",
].map((line) => line.split(" ").map(plainWord));
/**
 * Hindi words for "of", as in "वस्तु का नाम", the name of the item. They carry no dot below, so
 * they can be compared with a plain word as they stand.
 */
const SMALL_WORDS = ["का", "की", "के"];

/** What a word of a heading means that is not in Latin letters. */
export function inEnglish(word: string): readonly string[] | undefined {
  // The lists above went through the same function when the module loaded, so both sides are in
  // one form. NFD splits letters that have a code of their own together with the dot, and the dot
  // is then dropped: "বকেয়া" is found whether its dotted letter was typed as one sign, as two, or
  // without the dot.
  const plain = plainWord(word);
  // An empty list means that the word is known and adds nothing to the heading. A word that no
  // line holds gives undefined instead, so a caller can tell the two apart.
  if (SMALL_WORDS.includes(plain)) return [];
  // Each line begins with its English word, so the first entry of the line that holds the word is
  // the answer: "दर" gives ["rate"]. Only whole words match, so a heading has to be split before.
  // A word put into two lines would take the meaning of the upper one, which makes the order of
  // lines matter when words are added.
  return INDIAN_WORDS.find((line) => line.includes(plain))?.slice(0, 1);
}

/**
 * Only "name" depends on the kind of list; other keys are looked up in COLUMN_NAMES, and a key
 * missing there does not fail. A name is not unique across keys: "gst" stands under gstRate and
 * gstin, "company" under brand and companyName, "balance" under openingStock and openingBalance. A
 * match is therefore only a candidate among the columns of the grid at hand.
 */
export const namesOfColumn = (key: string, isOfGoods: boolean): readonly string[] =>
  (key === "name" ? (isOfGoods ? GOODS_NAMES : PARTY_NAMES) : (COLUMN_NAMES[key] ?? "")).split(" ");

/**
 * Splits on single spaces, so where a long list is joined from several strings, each part but the
 * last must end in a space. Without it "rate" and "cost" in VAGUE_NAMES would melt into "ratecost"
 * and both be lost.
 */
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
/**
 * Words that may stand next to a known name without changing what it means. The entries are of two
 * sorts: name, gstRate and openingBalance are keys of columns, while money and qty are kinds and
 * serve the columns of that kind that have no entry of their own. "Price (Rs.) per unit" adds only
 * words from the money entry. "net" is missing there but allowed for openingBalance, where it
 * names no other figure.
 */
const BESIDE: Readonly<Record<string, ReadonlySet<string>>> = {
  name: words("the of full list item product name"),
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
/**
 * For columns with an entry neither by key nor by kind: in "Brand Name" or "HSN No" the second
 * word changes nothing.
 */
const BESIDE_OTHERS = words(`${DESCRIBING} sale sales name no`);

/**
 * The key is asked before the kind, so openingBalance keeps its own words even where its kind is
 * money. Turning the order round would take words such as "opening" and "due" from it.
 */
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
