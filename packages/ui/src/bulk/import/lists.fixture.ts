/** Lists as shops have them, and what becomes of each row: what is saved, or after "?" the cells that wait for a look. */
export interface ListCase {
  /**
   * Ends the title of the test, as in "a price list from a sheet of two columns" or "customers
   * from a trial balance", so it starts in lower case and has no full stop. The comparison doesn't
   * use it, and arrays may share a text: "an online accounting program" stands in all three. It
   * also gives the reason for the expected rows: "whose rates are what the goods have cost" tells
   * why Rate beside Qty and Amount gives no selling price there, while Rate in the sheet of two
   * columns does give one.
   */
  from: string;
  /**
   * The whole text of the file, with its line breaks. The separator is part of the case: commas in
   * one list, semicolons in the one with categories of tax, a tab between Vendor and Contact. A
   * cell that holds a comma needs double quotes, as "₹ 1,150/-" has, or its row gains a cell and
   * the rest shifts. Lines above the headings belong to the case too: Suvidha Kirana, two more
   * lines and a blank one come before Name of Item. A second line of headings adds to the first:
   * (Rs./kg) below Rate is what makes the dal 145 per kg.
   */
  list: string;
  /**
   * One text for each imported row, compared exactly, so wording, number and order all count. A
   * list in two halves gives three rows from two lines, the left half first. CGST 2.5 and SGST 2.5
   * make 5%, but 2.5 and 6 leave "? gstRate". Debit 5000.50 less Credit 3000 is "owes 2000.50";
   * with more credit than debit the balance waits. Among rates that lost their format 0.05 means
   * 5%, yet 0.25 stays 0.25%. A list that names neither tax nor unit expects 18% and pcs. Decimals
   * stay as written: 145.00 isn't cut to 145.
   */
  rows: readonly string[];
}

/** Name: selling price, how it is taxed, unit; then cost and stock. The shop's own prices include GST. */
export const PRICE_LISTS: readonly ListCase[] = [
  {
    from: "a billing program that says Item before everything",
    list: "Item Name,Item GST,Item Unit,Sale Price\nZimtora dal,5,kg,145",
    rows: ["Zimtora dal: 145 inclusive 5% kg"],
  },
  {
    from: "a billing program that says Product before everything",
    list: "Product Name,Product Code,Product HSN,Product GST,Product Unit,Product MRP,Product Price,Product Stock\nZimtora dal,D1,0713,5,Kg,150,145,12",
    rows: ["Zimtora dal: 145 inclusive 5% kg, stock 12"],
  },
  {
    from: "a list that says by yes and no whether GST is in the cost",
    list: "Item,Selling price,Purchase price,Cost price includes GST?\nZimtora dal,145,100,Yes\nZimtora atta,240,200,No",
    rows: [
      "Zimtora dal: 145 inclusive 18% pcs, cost 100 inclusive",
      "Zimtora atta: 240 inclusive 18% pcs, cost 200 exclusive",
    ],
  },
  {
    from: "an invoice sheet with the halves of the tax",
    list: "Sr No,Item Name,HSN Code,Rate,CGST %,SGST %,Closing Qty,Unit\n1,Zimtora atta,1101,240,2.5,2.5,12,Pcs\n2,Zimtora soap,3401,45,9,9,30,Pcs\n3,Zimtora salt,2501,20,,,5,Pcs\n4,Zimtora oil,1512,150,2.5,6,5,Pcs",
    rows: [
      "Zimtora atta: 240 inclusive 5% pcs, stock 12",
      "Zimtora soap: 45 inclusive 18% pcs, stock 30",
      "Zimtora salt: ? gstRate",
      "Zimtora oil: ? gstRate",
    ],
  },
  {
    from: "an invoice sheet with the halves and the whole",
    list: "Description of Goods,HSN/SAC,IGST Rate,CGST Rate,SGST/UTGST Rate,Rate\nZimtora atta,1101,5,2.5,2.5,240\nZimtora soap,3401,18,0,0,45\nZimtora oil,1512,12,2.5,2.5,150",
    rows: [
      "Zimtora atta: 240 inclusive 5% pcs",
      "Zimtora soap: 45 inclusive 18% pcs",
      "Zimtora oil: ? gstRate",
    ],
  },
  {
    from: "a sales register with amounts of tax",
    list: "Item,Rate,CGST,SGST\nZimtora atta,240,6,6\nZimtora soap,45,4.05,4.05",
    rows: ["Zimtora atta: ? gstRate", "Zimtora soap: ? gstRate"],
  },
  {
    from: "a wholesaler's bill, whose rates are what the goods have cost",
    list: "S.No,Description of Goods,HSN,Qty,Unit,Rate,GST%,Amount\n1,Zimtora soap,3401,48,Pcs,38,18,2152.32",
    rows: ["Zimtora soap: ? sellingPrice"],
  },
  {
    from: "a clothes shop, whose goods differ by size and colour",
    list: "Product,Size,Colour,Barcode,MRP,Price\nKurti,XL,Blue,8901,1199,999\nFrock,S,,8902,1199,999",
    rows: ["Kurti: 999 inclusive 18% pcs, XL · Blue", "Frock: 999 inclusive 18% pcs, S"],
  },
  {
    from: "a clothes shop that has no barcodes yet",
    list: "Item,Colour,Size,Price\nShirt,Blue,M,899\nShirt,Blue,L,899\nShawl,Red,,499\nShirt,,,899\nshirt,,,899",
    rows: [
      "Shirt Blue M: 899 inclusive 18% pcs",
      "Shirt Blue L: 899 inclusive 18% pcs",
      "Shawl: 499 inclusive 18% pcs, Red",
      "Shirt: 899 inclusive 18% pcs",
      "shirt: ? name",
    ],
  },
  {
    from: "a list with both prices, and the stock then and now",
    list: "Item,Price,GST,Price incl. GST,Opening Stock,Current Stock\nZimtora soap,100,18,118,50,12",
    rows: ["Zimtora soap: 118 inclusive 18% pcs, stock 12"],
  },
  {
    from: "a shop that knows what the goods cost on its shelf",
    list: "Particulars,GST Slab,Landing Cost,MRP,Sale Rate,Bal Qty,UOM\nZimtora ghee,12%,480,620,600,14,Ltr",
    rows: ["Zimtora ghee: 600 inclusive 12% litre, cost 480, stock 14"],
  },
  {
    from: "a sheet with amounts under GST",
    list: "Item,Rate,GST,Total\nZimtora tea,240,12,252\nZimtora soap,45,8.10,53.10\nZimtora dal,145,7.25,152.25",
    rows: ["Zimtora tea: ? gstRate", "Zimtora soap: ? gstRate", "Zimtora dal: ? gstRate"],
  },
  {
    from: "an accounting program's stock summary, with units behind the figures",
    list: "Suvidha Kirana\nStock Summary\n1-Apr-26 to 31-Mar-27\n\nName of Item,Under,Units,HSN/SAC,GST Rate,Standard Rate,Closing Balance\nZimtora dal,Pulses,KGS-KILOGRAMS,0713,5 %,145.00/Kgs,25.500 Kgs\nZimtora soap,Soaps,NOS-NUMBERS,3401,18 %,45.00/Nos,30 Nos",
    rows: [
      "Zimtora dal: 145.00 inclusive 5% kg, stock 25.500",
      "Zimtora soap: 45.00 inclusive 18% pcs, stock 30",
    ],
  },
  {
    from: "an accounting program with categories of tax",
    list: "Item Name;Item Group;Main Unit;Tax Category;Sale Price;Purchase Price;M.R.P.;Op. Stock Qty\nZimtora dal;Pulses;Kgs.;GST 5%;145;120;150;25\nZimtora milk;Dairy;Ltr.;Exempt;60;52;60;10\nZimtora soap;Soaps;Pcs.;Local;45;38;45;30",
    rows: [
      "Zimtora dal: 145 inclusive 5% kg, cost 120, stock 25",
      "Zimtora milk: 60 inclusive 0% litre, cost 52, stock 10",
      "Zimtora soap: ? gstRate",
    ],
  },
  {
    from: "a billing app for phones",
    list: "Item name*,Item code,HSN,Sale price,Purchase price,Opening stock quantity,Minimum stock quantity,Item Location,Tax Rate,Inclusive Of Tax,Base Unit (x),Secondary Unit (y),Conversion Rate (n) (x = ny)\nZimtora dal,D1,0713,145,120,25,5,A1,GST@5%,Y,Kilograms,Bags,50\nZimtora soap,S1,3401,45,38,30,5,A2,GST@18%,N,Pcs,,",
    rows: [
      "Zimtora dal: 145 inclusive 5% kg, cost 120, stock 25",
      "Zimtora soap: 45 exclusive 18% pcs, cost 38, stock 30",
    ],
  },
  {
    from: "an online accounting program",
    list: "Item ID,Item Name,SKU,HSN/SAC,Rate,Product Type,Intra State Tax Rate,Inter State Tax Rate,Usage unit,Purchase Rate,Stock On Hand\n4600001,Zimtora dal,D1,0713,INR 145.00,goods,5,5,kg,INR 120.00,25",
    rows: ["Zimtora dal: 145.00 inclusive 5% kg, cost 120.00, stock 25"],
  },
  {
    from: "a medicine wholesaler",
    list: "Product Name,Pack,Company,HSN,M.R.P.,P.Rate,S.Rate,GST%,Stock\nZimtora balm,10 g,Zimtora,3004,45,30.5,42,12,30",
    rows: ["Zimtora balm: 42 inclusive 12% pcs, cost 30.5, stock 30"],
  },
  {
    from: "a distributor, who doesn't know the shop's prices",
    list: "S.No,Particulars,MRP,PTR,PTS,GST %,Scheme\n1,Zimtora soap,45,38,35,18,10+1",
    rows: ["Zimtora soap: ? sellingPrice"],
  },
  {
    from: "a sheet of two columns",
    list: 'Items,Rate\nZimtora sugar,46\nZimtora ghee,1 250\nZimtora tea,45.00 Rs\nZimtora rice,"₹ 1,150/-"',
    rows: [
      "Zimtora sugar: 46 inclusive 18% pcs",
      "Zimtora ghee: 1250 inclusive 18% pcs",
      "Zimtora tea: 45.00 inclusive 18% pcs",
      "Zimtora rice: 1150 inclusive 18% pcs",
    ],
  },
  {
    from: "a sheet with merged headings",
    list: ",,Prices,,,Tax\nItem,Unit,MRP,Sale,Purchase,GST\nZimtora ghee,ltr,650,640,560,5%",
    rows: ["Zimtora ghee: 640 inclusive 5% litre, cost 560"],
  },
  {
    from: "a wholesaler whose prices are without tax",
    list: "Item Description,Price (excl. GST),GST Slab,UOM\nZimtora soap,45,18%,nos",
    rows: ["Zimtora soap: 45 exclusive 18% pcs"],
  },
  {
    from: "a sheet with rates that lost their format",
    list: "Item,Purchase,Selling Price Incl GST,Tax %\nZimtora dal,120,145,0.05\nZimtora soap,38,45,0.18\nZimtora gold,900,1000,0.25",
    rows: [
      "Zimtora dal: 145 inclusive 5% pcs, cost 120",
      "Zimtora soap: 45 inclusive 18% pcs, cost 38",
      "Zimtora gold: 1000 inclusive 0.25% pcs, cost 900",
    ],
  },
  {
    from: "a list that writes its taxes in words",
    list: "Item,Rate,Tax Group\nZimtora dal,145,GST 5%\nZimtora soap,45,18% GST\nZimtora milk,60,Nil rated\nZimtora oil,150,five percent\nZimtora ghee,650,GST 15%",
    rows: [
      "Zimtora dal: 145 inclusive 5% pcs",
      "Zimtora soap: 45 inclusive 18% pcs",
      "Zimtora milk: 60 inclusive 0% pcs",
      "Zimtora oil: ? gstRate",
      "Zimtora ghee: ? gstRate",
    ],
  },
  {
    from: "a list whose tax column nobody can name",
    list: "Item,Rate,Govt. tax as told by CA\nZimtora dal,145,5",
    rows: ["Zimtora dal: ? gstRate"],
  },
  {
    from: "a list with a GST column and units of all makes",
    list: "Stock Item,Stock Group,Stock Unit,Unit GST,Sales Price (INR)\nZimtora oil,Oils,ltr,5,150\nZimtora soap,Soaps,nos,18,45\nZimtora tea,Tea,pkt,5,55\nZimtora rice,Rice,BAG,5,2500\nZimtora ghee,Oils,Tin,5,650",
    rows: [
      "Zimtora oil: 150 inclusive 5% litre",
      "Zimtora soap: 45 inclusive 18% pcs",
      "Zimtora tea: 55 inclusive 5% packet",
      "Zimtora rice: 2500 inclusive 5% bag",
      "Zimtora ghee: ? uom",
    ],
  },
  {
    from: "a list without units, but with quantities that have them",
    list: "Particulars,Qty in hand,Selling Rate,GST Category\nZimtora dal,125.5 kg,145/kg,5\nZimtora soap,30 nos,45,18\nZimtora rice,4 bag,62/kg,5",
    rows: [
      "Zimtora dal: 145 inclusive 5% kg, stock 125.5",
      "Zimtora soap: 45 inclusive 18% pcs, stock 30",
      "Zimtora rice: ? sellingPrice",
    ],
  },
  {
    from: "a grain shop, whose headings say how it measures",
    list: "Item,Rate (per kg),GST,Stock (Kgs)\nZimtora rice,62,5,250.5",
    rows: ["Zimtora rice: 62 inclusive 5% kg, stock 250.5"],
  },
  {
    from: "a sheet with a unit for each item beside rates of one",
    list: "Item,Unit,Price/Kg,GST\nZimtora rice,Kg,62,5\nZimtora oil,Ltr,150,5",
    rows: ["Zimtora rice: 62 inclusive 5% kg", "Zimtora oil: ? sellingPrice"],
  },
  {
    from: "a shop that counts its stock in boxes and sells by the piece",
    list: "Item,Rate,GST,Stock (Box)\nZimtora biscuit,10,18,4",
    rows: ["Zimtora biscuit: ? openingStock"],
  },
  {
    from: "a shop that writes Hindi",
    list: "क्रमांक,वस्तु का नाम,Unit / इकाई,विक्रय मूल्य (Rs.),ख़रीद मूल्य,जीएसटी,स्टॉक\n1,चावल,किलो,62,50,5%,50\n2,साबुन,नग,45,38,18%,30",
    rows: ["चावल: 62 inclusive 5% kg, cost 50, stock 50", "साबुन: 45 inclusive 18% pcs, cost 38, stock 30"],
  },
  {
    from: "a billing program that says for each price whether it holds the tax",
    list: "Name,Price,Tax Included,GST Slab\nZimtora soap,45,Yes,18%\nZimtora tea,120,No,5%",
    rows: ["Zimtora soap: 45 inclusive 18% pcs", "Zimtora tea: 120 exclusive 5% pcs"],
  },
  {
    from: "a sheet with a sum below, and dashes where there is nothing",
    list: "Item,Rate,Stock\nZimtora soap,45,-\nTotal toothpaste,90,5\nTOTAL,135,5",
    rows: [
      "Zimtora soap: 45 inclusive 18% pcs",
      "Total toothpaste: 90 inclusive 18% pcs, stock 5",
      "TOTAL: ? name",
    ],
  },
  {
    from: "a supplier's invoice",
    list: "Description,HSN Code,Quantity,Unit Price,Total\nZimtora bottle,7323,10,250,2950",
    rows: ["Zimtora bottle: ? sellingPrice"],
  },
  {
    from: "a wholesaler with prices for others",
    list: "Item,D. Rate,Net Price,Wholesale Price,GST Amount\nZimtora soap,36,37,38,6.86",
    rows: ["Zimtora soap: ? gstRate sellingPrice"],
  },
  {
    from: "a shop that writes Marathi",
    list: "मालाचे नाव,विक्री दर,खरेदी दर,जीएसटी %,एकक,साठा\nतांदूळ,62,50,5,किलो,50",
    rows: ["तांदूळ: 62 inclusive 5% kg, cost 50, stock 50"],
  },
  {
    from: "a shop that writes Tamil",
    list: "பொருள் பெயர்,விலை,ஜிஎஸ்டி %,அலகு,இருப்பு\nஅரிசி,62,5,kg,50",
    rows: ["அரிசி: 62 inclusive 5% kg, stock 50"],
  },
  {
    from: "a wholesaler who takes something off his rates",
    list: "Item,Rate,Disc %,Net Rate,GST %\nZimtora soap,50,10,45,18",
    rows: ["Zimtora soap: ? sellingPrice"],
  },
  {
    from: "a sheet whose sums show that GST comes on top",
    list: "Item,Rate,GST Amount,GST %,Total Price\nZimtora soap,100,18,18,118\nZimtora tea,45,2.25,5,47.25\nZimtora milk,60,,0,60",
    rows: [
      "Zimtora soap: 100 exclusive 18% pcs",
      "Zimtora tea: 45 exclusive 5% pcs",
      "Zimtora milk: 60 exclusive 0% pcs",
    ],
  },
  {
    from: "a stationer with rates for a dozen and a piece",
    list: "Item,Rate/Doz,Rate/Pc,GST\nZimtora pen,110,10,18",
    rows: ["Zimtora pen: 10 inclusive 18% pcs"],
  },
  {
    from: "a stationer who counts pieces and quotes by the dozen",
    list: "Item,Rate per dozen,GST,Stock\nZimtora pen,110,18,10",
    rows: ["Zimtora pen: ? openingStock uom"],
  },
  {
    from: "a shop that sells by the piece what it stores in boxes",
    list: "Item,Unit,Box Rate,Piece Rate,GST,Stock in Box\nZimtora soap,Box,1824,45,18,3",
    rows: ["Zimtora soap: ? sellingPrice"],
  },
  {
    from: "a sheet whose tax has no heading above, as the prices have",
    list: "Item,Price,,\n,Retail,MRP,Tax\nZimtora dal,145,150,5",
    rows: ["Zimtora dal: 145 inclusive 5% pcs"],
  },
  {
    from: "a sheet with a row of measures below its headings",
    list: "Item,Rate,GST\n,(Rs./kg),(%)\nZimtora dal,145,५",
    rows: ["Zimtora dal: 145 inclusive 5% kg"],
  },
  {
    from: "a billing program that writes 0 where there is no price",
    list: "Item,MRP,Sale Price,GST,Tax Type\nZimtora soap,0,45,18,Excl.\nZimtora bag,0.00,0.00,18,Incl.",
    rows: ["Zimtora soap: 45 exclusive 18% pcs", "Zimtora bag: ? sellingPrice"],
  },
  {
    from: "a printed list in two halves",
    list: "Item,Rate,GST,,Item,Rate,GST\nZimtora soap,45,18,,Zimtora tea,120,5\nZimtora dal,145,5,,,,",
    rows: [
      "Zimtora soap: 45 inclusive 18% pcs",
      "Zimtora dal: 145 inclusive 5% pcs",
      "Zimtora tea: 120 inclusive 5% pcs",
    ],
  },
  {
    from: "a sheet that made dates of codes",
    list: "Item,Barcode,Rate\nZimtora soap,12/05/2026,45\nZimtora tea,8901234567890 / 8901234567891,120\nZimtora dal,05122026,145",
    rows: ["Zimtora soap: ? barcode", "Zimtora tea: ? barcode", "Zimtora dal: 145 inclusive 18% pcs"],
  },
];

/** Name: phone; then GSTIN, first line of the address and what the customer owes. */
export const CUSTOMER_LISTS: readonly ListCase[] = [
  {
    from: "an accounting program with Dr and Cr in a column",
    list: 'Party Name,Mobile No.,Opening Balance,Dr/Cr\nZakshi General Store,098765-43211,"5,000.00",Cr\nZubin Tea,98765 43212,"2,300.00",Dr\nZara,9876543213,0.00,Cr\nZoya,9876543214,,',
    rows: [
      "Zakshi General Store: ? openingBalance",
      "Zubin Tea: 9876543212, owes 2300.00",
      "Zara: 9876543213, owes 0.00",
      "Zoya: 9876543214",
    ],
  },
  {
    from: "an accounting program with Dr and Cr behind the amount",
    list: 'Name of Ledger,Mobile,GSTIN/UIN,Closing Balance\nZakshi,9876543211,27AAPFU0939F1ZV,"5,000.00 Cr"\nZubin,9876543212,,"2,300.00 Dr"\nZara,9876543213,,-750',
    rows: ["Zakshi: ? openingBalance", "Zubin: 9876543212, owes 2300.00", "Zara: ? openingBalance"],
  },
  {
    from: "an accounting program with the balance then and now",
    list: "Party Name,Mobile,Opening Balance,Total Sale,Balance\nZubin,9876543212,100,5000,450",
    rows: ["Zubin: 9876543212, owes 450"],
  },
  {
    from: "a trial balance",
    list: "Sundry Debtors\n\nParticulars,Contact No,Debit,Credit\nZakshi,9876543211,,5000\nZubin,9876543212,2300,\nZara,9876543213,0.00,0.00",
    rows: ["Zakshi: ? openingBalance", "Zubin: 9876543212, owes 2300", "Zara: 9876543213, owes 0.00"],
  },
  {
    from: "a trial balance with merged headings",
    list: "Customer,Mobile,Closing Balance,\n,,Debit,Credit\nZakshi,9876543211,,5000\nZubin,9876543212,2300,",
    rows: ["Zakshi: ? openingBalance", "Zubin: 9876543212, owes 2300"],
  },
  {
    from: "a billing program's customers",
    list: "Customer Name,Phone Number,GST No,Billing Address,City,Pin Code,Balance\nZubin,+91 98765 43212,27aapfu0939f1zv,12 Market Road,Mumbai,400001,120",
    rows: ["Zubin: 9876543212, 27AAPFU0939F1ZV, 12 Market Road, owes 120"],
  },
  {
    from: "a billing app that says who gets money",
    list: "Name,Phone No.,Email Id,Address,Receivable Balance,Payable Balance\nZubin,9876543212,z@zubin.in,12 Market Road,450,\nZara,9876543213,,,,300",
    rows: ["Zubin: 9876543212, 12 Market Road, owes 450", "Zara: ? openingBalance"],
  },
  {
    from: "a billing app with a column for the side",
    list: "Party,Contact Number,Balance Type,Outstanding\nZubin,9876543212,To Collect,450\nZara,9876543213,To Pay,300",
    rows: ["Zubin: 9876543212, owes 450", "Zara: ? openingBalance"],
  },
  {
    from: "a credit book for phones",
    list: "Name,Mobile,You'll Get,You'll Give\nZubin,9876543212,450,\nZara,9876543213,,300",
    rows: ["Zubin: 9876543212, owes 450", "Zara: ? openingBalance"],
  },
  {
    from: "an online accounting program",
    list: "Contact ID,Display Name,Company Name,MobilePhone,Phone\n46001,Zubin,Zimtora Mills,9876543218,020-2445566",
    rows: ["Zubin: 9876543218"],
  },
  {
    from: "a credit book",
    list: 'Name,Mobile,Total due as on 31/12/2026\nZubin,9876543212,"₹ 1,450/-"\nZara,98765,20\nZoya,,30',
    rows: ["Zubin: 9876543212, owes 1450", "Zara: ? phone", "Zoya: ? phone"],
  },
  {
    from: "a credit book whose balance nobody can name",
    list: "Name,Mobile,Due since Diwali\nZubin,9876543212,450\nZara,9876543213,",
    rows: ["Zubin: ? openingBalance", "Zara: 9876543213"],
  },
  {
    from: "a sheet of numbers",
    list: "Client Name,WhatsApp No.\nZubin,9876543212\nZara,9876543212",
    rows: ["Zubin: 9876543212", "Zara: ? phone"],
  },
  {
    from: "a sheet with limits beside the balance",
    list: "Customer,Mobile,Credit Limit,Credit Days,Bal.\nZubin,9876543212,5000,30,450",
    rows: ["Zubin: 9876543212, owes 450"],
  },
  {
    from: "a ledger with all that was bought and paid",
    list: "Name,Mobile,Credit,Debit\nZubin,9876543212,3000,5000.50\nZara,9876543213,5000,3000",
    rows: ["Zubin: 9876543212, owes 2000.50", "Zara: ? openingBalance"],
  },
  {
    from: "a notebook in Hindi",
    list: "नाम,मोबाइल,उधार,जमा\nZubin,9876543212,700,200\nZara,9876543213,,300",
    rows: ["Zubin: 9876543212, owes 500.00", "Zara: ? openingBalance"],
  },
  {
    from: "a sheet with a letter for the side",
    list: "Customer,Mobile,Balance,C/D\nZubin,9876543212,500,D\nZara,9876543213,300,C",
    rows: ["Zubin: 9876543212, owes 500", "Zara: ? openingBalance"],
  },
  {
    from: "a notebook with amounts",
    list: "Name,Mobile,Amount\nZubin,9876543212,500",
    rows: ["Zubin: ? openingBalance"],
  },
];

/** Name: phone; then GSTIN, first line of the address, account. */
export const SUPPLIER_LISTS: readonly ListCase[] = [
  {
    from: "an accounting program",
    list: "Ledger Name,Mobile No,GSTIN/UIN,Address 1,Bank A/c No.,IFS Code\nZimtora Mills,9876543212,27AAPFU0939F1ZV,Plot 5,00123456789,ZIMT0001234",
    rows: ["Zimtora Mills: 9876543212, 27AAPFU0939F1ZV, Plot 5, 00123456789"],
  },
  {
    from: "a purchase register",
    list: "Vendor Name,Contact No.,GST Number,Address,Contact Person,Account Number\nZimtora Mills,9876543212,27AAPFU0939F1ZV,Plot 5,Zubin,123456789012",
    rows: ["Zimtora Mills: 9876543212, 27AAPFU0939F1ZV, Plot 5, 123456789012"],
  },
  {
    from: "an online accounting program",
    list: "Supplier Code,Supplier Name,Company Name,Phone,EmailID,GST Identification Number (GSTIN),Billing Address\nS1,Zubin,Zimtora Mills,9876543212,z@mills.in,27AAPFU0939F1ZV,Plot 5",
    rows: ["Zubin: 9876543212, 27AAPFU0939F1ZV, Plot 5"],
  },
  {
    from: "a sheet with the firm's number under GST",
    list: "Party,Mobile,GST\nZimtora Mills,9876543212,27AAPFU0939F1ZV\nZimtora Oils,9876543213,",
    rows: ["Zimtora Mills: 9876543212, 27AAPFU0939F1ZV", "Zimtora Oils: 9876543213"],
  },
  {
    from: "a bank's list of payees",
    list: "Firm,Contact Nos.,A/c Number,IFSC\nZimtora Mills,9876543212,00012345678901,ZIMT0001234",
    rows: ["Zimtora Mills: 9876543212, 00012345678901"],
  },
  {
    from: "a telephone list",
    list: "Dealers of 2026\nSupplier,Tel. No.,Mobile\nZimtora Mills,020-2445566,98765 43212",
    rows: ["Zimtora Mills: 9876543212"],
  },
  {
    from: "a telephone list of two numbers",
    list: "Supplier,Phone\nZimtora Mills,98765 43212 / 98765 43213",
    rows: ["Zimtora Mills: ? phone"],
  },
  {
    from: "a sheet that lost its long numbers",
    list: "Supplier,Mobile,Account No\nZimtora Mills,9.87654E+09,1.23457E+11",
    rows: ["Zimtora Mills: ? phone accountNumber"],
  },
  {
    from: "a sheet with terms",
    list: "Supplier Name,Phone,Category,Credit Days,TDS Section\nZimtora Mills,9876543212,Pulses wholesaler,30 days,",
    rows: ["Zimtora Mills: ? creditDays category"],
  },
  {
    from: "a sheet of two columns",
    list: "Vendor\tContact\nZimtora Mills\t+91-98765-43212",
    rows: ["Zimtora Mills: 9876543212"],
  },
];
