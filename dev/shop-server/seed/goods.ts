import type { GstRate } from "#shared/money/gst.ts";

/** `sizes` are what one piece holds; "loose" is sold by weight. A price is for the first size. */
export interface Good {
  name: string;
  price: number;
  sizes: string[];
}

export interface Aisle {
  name: string;
  hsn: string;
  gstRate: GstRate;
  brands: string[];
  goods: Good[];
}

const good = (name: string, price: number, ...sizes: string[]): Good => ({ name, price, sizes });

/** An invented grocery and household store; the brands belong to nobody. */
export const AISLES: Aisle[] = [
  {
    name: "Rice and flour",
    hsn: "1006",
    gstRate: "5",
    brands: ["Annavelu", "Pahadiko"],
    goods: [
      good("Sona rice", 62, "loose", "5 kg", "25 kg"),
      good("Long grain rice", 118, "loose", "1 kg", "5 kg"),
      good("Whole wheat flour", 48, "1 kg", "5 kg", "10 kg"),
      good("Gram flour", 56, "500 g", "1 kg"),
      good("Semolina", 34, "500 g", "1 kg"),
      good("Rice flour", 38, "500 g", "1 kg"),
      good("Flattened rice", 42, "500 g", "1 kg"),
    ],
  },
  {
    name: "Pulses",
    hsn: "0713",
    gstRate: "0",
    brands: ["Dhanuli", "Annavelu"],
    goods: [
      good("Toor dal", 152, "loose", "500 g", "1 kg"),
      good("Moong dal", 128, "loose", "500 g", "1 kg"),
      good("Urad dal", 136, "loose", "500 g", "1 kg"),
      good("Chana dal", 88, "loose", "500 g", "1 kg"),
      good("Red lentils", 96, "500 g", "1 kg"),
      good("Kidney beans", 144, "500 g", "1 kg"),
      good("Chickpeas", 112, "500 g", "1 kg"),
    ],
  },
  {
    name: "Oil and ghee",
    hsn: "1512",
    gstRate: "5",
    brands: ["Suryatel", "Ghrutika"],
    goods: [
      good("Sunflower oil", 142, "1 l", "5 l"),
      good("Groundnut oil", 198, "1 l", "5 l"),
      good("Mustard oil", 176, "1 l", "5 l"),
      good("Sesame oil", 165, "500 ml", "1 l"),
      good("Cow ghee", 318, "500 ml", "1 l"),
      good("Coconut oil", 124, "500 ml", "1 l"),
    ],
  },
  {
    name: "Spices",
    hsn: "0910",
    gstRate: "5",
    brands: ["Rasovi", "Teekhari"],
    goods: [
      good("Turmeric powder", 32, "100 g", "200 g", "500 g"),
      good("Red chilli powder", 48, "100 g", "200 g", "500 g"),
      good("Coriander powder", 34, "100 g", "200 g"),
      good("Cumin seeds", 56, "100 g", "200 g"),
      good("Black pepper", 112, "50 g", "100 g"),
      good("Garam masala", 62, "50 g", "100 g"),
      good("Sambar powder", 58, "100 g", "200 g"),
      good("Mustard seeds", 22, "100 g", "200 g"),
      good("Cardamom", 168, "25 g", "50 g"),
    ],
  },
  {
    name: "Sugar and salt",
    hsn: "1701",
    gstRate: "5",
    brands: ["Meethvan"],
    goods: [
      good("Sugar", 46, "loose", "1 kg", "5 kg"),
      good("Jaggery", 68, "500 g", "1 kg"),
      good("Iodised salt", 24, "1 kg"),
      good("Rock salt", 42, "500 g", "1 kg"),
    ],
  },
  {
    name: "Tea and coffee",
    hsn: "0902",
    gstRate: "5",
    brands: ["Chayoli", "Kaapiram"],
    goods: [
      good("Leaf tea", 72, "100 g", "250 g", "500 g"),
      good("Dust tea", 64, "100 g", "250 g", "500 g"),
      good("Green tea bags", 145, "25 bags", "50 bags"),
      good("Filter coffee", 118, "200 g", "500 g"),
      good("Instant coffee", 96, "50 g", "100 g"),
    ],
  },
  {
    name: "Biscuits",
    hsn: "1905",
    gstRate: "18",
    brands: ["Zolvira", "Khastari"],
    goods: [
      good("Glucose biscuits", 10, "70 g", "250 g"),
      good("Cream biscuits", 20, "75 g", "150 g"),
      good("Salted crackers", 15, "80 g", "200 g"),
      good("Butter cookies", 35, "100 g", "200 g"),
      good("Rusk", 40, "200 g", "400 g"),
      good("Oat biscuits", 45, "120 g"),
    ],
  },
  {
    name: "Snacks",
    hsn: "2106",
    gstRate: "12",
    brands: ["Chirmuri", "Khastari"],
    goods: [
      good("Potato chips", 20, "50 g", "90 g"),
      good("Banana chips", 60, "150 g", "300 g"),
      good("Mixture", 55, "200 g", "400 g"),
      good("Roasted peanuts", 40, "150 g", "300 g"),
      good("Murukku", 65, "200 g"),
      good("Instant noodles", 14, "70 g", "280 g"),
      good("Popcorn", 30, "60 g"),
    ],
  },
  {
    name: "Dairy",
    hsn: "0401",
    gstRate: "5",
    brands: ["Milkara"],
    goods: [
      good("Toned milk", 28, "500 ml", "1 l"),
      good("Curd", 35, "400 g", "1 kg"),
      good("Paneer", 92, "200 g", "500 g"),
      good("Butter", 58, "100 g", "500 g"),
      good("Cheese slices", 145, "10 slices"),
    ],
  },
  {
    name: "Drinks",
    hsn: "2202",
    gstRate: "40",
    brands: ["Thandora"],
    goods: [
      good("Lemon soda", 20, "250 ml", "750 ml"),
      good("Orange drink", 20, "250 ml", "1 l"),
      good("Cola", 20, "250 ml", "1 l", "2 l"),
      good("Mango drink", 15, "200 ml", "1 l"),
    ],
  },
  {
    name: "Soap and shampoo",
    hsn: "3401",
    gstRate: "18",
    brands: ["Nirvelo", "Sandhika"],
    goods: [
      good("Sandal soap", 42, "100 g", "4 x 100 g"),
      good("Neem soap", 36, "100 g", "4 x 100 g"),
      good("Herbal shampoo", 98, "180 ml", "340 ml"),
      good("Hair oil", 85, "100 ml", "200 ml"),
      good("Toothpaste", 56, "100 g", "200 g"),
      good("Toothbrush", 25, "1 pc", "3 pcs"),
      good("Hand wash", 89, "200 ml", "750 ml"),
      good("Talcum powder", 78, "100 g", "300 g"),
    ],
  },
  {
    name: "Cleaning",
    hsn: "3402",
    gstRate: "18",
    brands: ["Ujalvi", "Safedora"],
    goods: [
      good("Washing powder", 68, "500 g", "1 kg", "4 kg"),
      good("Detergent bar", 12, "150 g", "4 x 150 g"),
      good("Dishwash bar", 15, "200 g", "500 g"),
      good("Dishwash liquid", 99, "500 ml", "1 l"),
      good("Floor cleaner", 112, "500 ml", "1 l"),
      good("Toilet cleaner", 94, "500 ml", "1 l"),
      good("Glass cleaner", 88, "500 ml"),
      good("Scrub pad", 20, "1 pc", "3 pcs"),
    ],
  },
  {
    name: "Household",
    hsn: "8539",
    gstRate: "18",
    brands: ["Gharmitra"],
    goods: [
      good("LED bulb", 95, "9 W", "12 W"),
      good("Candles", 40, "6 pcs", "12 pcs"),
      good("Matchbox", 2, "1 box", "10 boxes"),
      good("Broom", 120, "1 pc"),
      good("Plastic bucket", 185, "10 l", "16 l"),
      good("Batteries AA", 48, "2 pcs", "4 pcs"),
      good("Aluminium foil", 85, "9 m", "18 m"),
      good("Garbage bags", 70, "30 pcs"),
    ],
  },
  {
    name: "Stationery",
    hsn: "4820",
    gstRate: "0",
    brands: ["Lekhani"],
    goods: [
      good("Ruled notebook", 45, "100 pages", "200 pages"),
      good("Ball pen", 10, "1 pc", "5 pcs"),
      good("Pencil", 6, "1 pc", "10 pcs"),
      good("Eraser", 5, "1 pc"),
    ],
  },
];
