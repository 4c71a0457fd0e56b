/** A screenful of a grocer's stock for the gallery. */
const ROWS = `AA battery, pack of 4|BT-004|Electrical|18|3|10|90|80
Toor dal, unpolished 1 kg|DL-101|Pulses|5|6|24|185|168
Leaf tea 250 g|TE-250|Drinks|5|8|10|150|145
Turmeric powder 200 g|SP-031|Spices|5|9|12|65|62
Notebook, ruled 172 pages|ST-172|Stationery|0|11|20|55|52
Wheat atta 10 kg|FL-010|Flour|5|12|15|480|465
Cumin seed 100 g|SP-014|Spices|5|14|15|60|56
Bathing soap 125 g, pack of 4|HM-125|Home care|5|16|10|144|138
Basmati rice, aged 5 kg|RC-505|Rice|5|18|10|640|610
Detergent powder 1 kg|HM-010|Home care|18|21|20|125|118
Sunflower oil pouch 1 L|OL-001|Oils|5|24|40|155|142
LED bulb 9 W|EL-009|Electrical|18|26|10|110|95
Chana dal 1 kg|DL-104|Pulses|5|28|20|98|94
Red chilli powder 200 g|SP-033|Spices|5|31|12|92|88
Glucose biscuits 800 g|SN-080|Snacks|5|34|20|85|85
Iodised salt 1 kg|SL-001|Staples|0|42|30|25|24
Groundnut oil jar 5 L|OL-055|Oils|5|44|10|980|925
Moong dal 1 kg|DL-106|Pulses|5|47|20|132|126
Ball pen, blue, box of 10|ST-010|Stationery|18|52|10|100|90
Sugar 1 kg|SG-001|Staples|5|55|30|48|46
Poha, thick 500 g|FL-050|Flour|5|58|15|45|42
Coriander powder 200 g|SP-035|Spices|5|61|12|70|66
Hand wash refill 750 ml, lemon and neem with aloe vera|HM-075|Home care|18|64|10|99|92
Filter coffee 500 g|TE-500|Drinks|5|66|10|320|305
Rava 1 kg|FL-101|Flour|5|70|15|58|55
Urad dal 1 kg|DL-108|Pulses|5|73|20|164|156
Mustard oil 1 L|OL-010|Oils|5|76|20|190|182
Jaggery 1 kg|SG-010|Staples|0|80|10|78|74
Exercise book, plain 96 pages|ST-096|Stationery|0|84|20|35|32
Matchbox, pack of 10|HM-001|Home care|5|120|20|20|18`;

/**
 * One line of ROWS after parsing. The list uses `code` as its row key and to remember ticks, so
 * two items must not share one.
 */
export interface GalleryItem {
  name: string;
  code: string;
  category: string;
  /**
   * In percent: 5 stands for 5%, and the list adds the sign.
   */
  gst: number;
  stock: number;
  /** Below this, someone should order. */
  low: number;
  mrp: number;
  price: number;
}

export const ITEMS: readonly GalleryItem[] = ROWS.split("\n").map((row) => {
  // The order of the fields in ROWS is fixed: three texts, then five numbers. The Toor dal row
  // ends in 5|6|24|185|168, which gives gst 5, stock 6, low 24, mrp 185 and price 168. The bar
  // separates them because names contain commas.
  const [name = "", code = "", category = "", ...numbers] = row.split("|");
  // The zeros stand in only for numbers missing at the end of a row. A field that is there but is
  // not a number becomes NaN and passes through.
  const [gst = 0, stock = 0, low = 0, mrp = 0, price = 0] = numbers.map(Number);
  return { name, code, category, gst, stock, low, mrp, price };
});
