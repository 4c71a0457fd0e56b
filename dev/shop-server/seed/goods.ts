/*
 * Holds the stock list of the invented shop as a plain text table and parses it once, when the
 * module loads, into aisles with their goods. The items seeded later are built from these aisles,
 * one for each pairing of good, size and brand. Ids, categories and rack letters follow the order
 * of the table, so a line put in the middle changes those of everything after it, while one added
 * at the end leaves the earlier ones alone.
 */
import { type GstRate, GstRateSchema } from "#shared/money/gst.ts";

/** `sizes` are what one piece holds; "loose" is sold by weight. A price is for the first size. */
export interface Good {
  name: string;
  /**
   * In rupees. If the first size is "loose", this is the price of one kilogram.
   */
  price: number;
  /**
   * A size is a number, a space and a unit, or a multipack such as "4 x 100 g"; seedItems works
   * out prices from these texts. "loose" must be spelt exactly so.
   */
  sizes: string[];
}

export interface Aisle {
  name: string;
  /**
   * Kept as text, because codes such as 0713 would lose their leading zero as numbers.
   */
  hsn: string;
  gstRate: GstRate;
  /**
   * The order counts: goods of the first brand go without the brand in their name, and loose goods
   * are stocked under the first brand only.
   */
  brands: string[];
  goods: Good[];
}

/**
 * An invented grocery and household store; the brands belong to nobody. Over the goods of each aisle stand its HSN code,
 * its GST rate and its brands.
 */
const SHELVES = `
Rice and flour | 1006 | 5 | Annavelu, Pahadiko
Sona rice | 62 | loose, 5 kg, 25 kg
Long grain rice | 118 | loose, 1 kg, 5 kg
Whole wheat flour | 48 | 1 kg, 5 kg, 10 kg
Gram flour | 56 | 500 g, 1 kg
Semolina | 34 | 500 g, 1 kg
Rice flour | 38 | 500 g, 1 kg
Flattened rice | 42 | 500 g, 1 kg

Pulses | 0713 | 0 | Dhanuli, Annavelu
Toor dal | 152 | loose, 500 g, 1 kg
Moong dal | 128 | loose, 500 g, 1 kg
Urad dal | 136 | loose, 500 g, 1 kg
Chana dal | 88 | loose, 500 g, 1 kg
Red lentils | 96 | 500 g, 1 kg
Kidney beans | 144 | 500 g, 1 kg
Chickpeas | 112 | 500 g, 1 kg

Oil and ghee | 1512 | 5 | Suryatel, Ghrutika
Sunflower oil | 142 | 1 l, 5 l
Groundnut oil | 198 | 1 l, 5 l
Mustard oil | 176 | 1 l, 5 l
Sesame oil | 165 | 500 ml, 1 l
Cow ghee | 318 | 500 ml, 1 l
Coconut oil | 124 | 500 ml, 1 l

Spices | 0910 | 5 | Rasovi, Teekhari
Turmeric powder | 32 | 100 g, 200 g, 500 g
Red chilli powder | 48 | 100 g, 200 g, 500 g
Coriander powder | 34 | 100 g, 200 g
Cumin seeds | 56 | 100 g, 200 g
Black pepper | 112 | 50 g, 100 g
Garam masala | 62 | 50 g, 100 g
Sambar powder | 58 | 100 g, 200 g
Mustard seeds | 22 | 100 g, 200 g
Cardamom | 168 | 25 g, 50 g

Sugar and salt | 1701 | 5 | Meethvan
Sugar | 46 | loose, 1 kg, 5 kg
Jaggery | 68 | 500 g, 1 kg
Iodised salt | 24 | 1 kg
Rock salt | 42 | 500 g, 1 kg

Tea and coffee | 0902 | 5 | Chayoli, Kaapiram
Leaf tea | 72 | 100 g, 250 g, 500 g
Dust tea | 64 | 100 g, 250 g, 500 g
Green tea bags | 145 | 25 bags, 50 bags
Filter coffee | 118 | 200 g, 500 g
Instant coffee | 96 | 50 g, 100 g

Biscuits | 1905 | 18 | Zolvira, Khastari
Glucose biscuits | 10 | 70 g, 250 g
Cream biscuits | 20 | 75 g, 150 g
Salted crackers | 15 | 80 g, 200 g
Butter cookies | 35 | 100 g, 200 g
Rusk | 40 | 200 g, 400 g
Oat biscuits | 45 | 120 g

Snacks | 2106 | 12 | Chirmuri, Khastari
Potato chips | 20 | 50 g, 90 g
Banana chips | 60 | 150 g, 300 g
Mixture | 55 | 200 g, 400 g
Roasted peanuts | 40 | 150 g, 300 g
Murukku | 65 | 200 g
Instant noodles | 14 | 70 g, 280 g
Popcorn | 30 | 60 g

Dairy | 0401 | 5 | Milkara
Toned milk | 28 | 500 ml, 1 l
Curd | 35 | 400 g, 1 kg
Paneer | 92 | 200 g, 500 g
Butter | 58 | 100 g, 500 g
Cheese slices | 145 | 10 slices

Drinks | 2202 | 40 | Thandora
Lemon soda | 20 | 250 ml, 750 ml
Orange drink | 20 | 250 ml, 1 l
Cola | 20 | 250 ml, 1 l, 2 l
Mango drink | 15 | 200 ml, 1 l

Soap and shampoo | 3401 | 18 | Nirvelo, Sandhika
Sandal soap | 42 | 100 g, 4 x 100 g
Neem soap | 36 | 100 g, 4 x 100 g
Herbal shampoo | 98 | 180 ml, 340 ml
Hair oil | 85 | 100 ml, 200 ml
Toothpaste | 56 | 100 g, 200 g
Toothbrush | 25 | 1 pc, 3 pcs
Hand wash | 89 | 200 ml, 750 ml
Talcum powder | 78 | 100 g, 300 g

Cleaning | 3402 | 18 | Ujalvi, Safedora
Washing powder | 68 | 500 g, 1 kg, 4 kg
Detergent bar | 12 | 150 g, 4 x 150 g
Dishwash bar | 15 | 200 g, 500 g
Dishwash liquid | 99 | 500 ml, 1 l
Floor cleaner | 112 | 500 ml, 1 l
Toilet cleaner | 94 | 500 ml, 1 l
Glass cleaner | 88 | 500 ml
Scrub pad | 20 | 1 pc, 3 pcs

Household | 8539 | 18 | Gharmitra
LED bulb | 95 | 9 W, 12 W
Candles | 40 | 6 pcs, 12 pcs
Matchbox | 2 | 1 box, 10 boxes
Broom | 120 | 1 pc
Plastic bucket | 185 | 10 l, 16 l
Batteries AA | 48 | 2 pcs, 4 pcs
Aluminium foil | 85 | 9 m, 18 m
Garbage bags | 70 | 30 pcs

Stationery | 4820 | 0 | Lekhani
Ruled notebook | 45 | 100 pages, 200 pages
Ball pen | 10 | 1 pc, 5 pcs
Pencil | 6 | 1 pc, 10 pcs
Eraser | 5 | 1 pc
`;

/**
 * A blank line parts two aisles, so there must be exactly one between them and none inside an
 * aisle. The trim removes the line breaks next to the backticks, which would otherwise give the
 * first aisle an empty heading.
 */
export const AISLES: Aisle[] = SHELVES.trim()
  .split("\n\n")
  .map((shelf) => {
    // The first line of a shelf has four cells and describes the aisle; the others have three and
    // describe goods. Cells are parted by a bar with a space on both sides, so a bar without them
    // would stay part of the text.
    const [[name = "", hsn = "", gstRate, brands = ""] = [], ...goods] = shelf
      .split("\n")
      .map((line) => line.split(" | "));
    // The rate has no default: one that the schema refuses stops the server at its start, before a
    // wrong tax reaches an item.
    return {
      name,
      hsn,
      gstRate: GstRateSchema.parse(gstRate),
      brands: brands.split(", "),
      goods: goods.map(([good = "", price, sizes = ""]) => {
        // The price must be a bare number, since Number turns other text into NaN. "loose, 5 kg,
        // 25 kg" becomes three sizes.
        return { name: good, price: Number(price), sizes: sizes.split(", ") };
      }),
    };
  });
