/*
 * Gives each category key the path data that `CategoryIcon` looks up and passes to `Drawing`.
 * Typing the table over `CategoryIconKey` ties it to the shared catalog: a key added to that type
 * needs a picture here before the types pass. `CategoryIcon` itself takes a plain string, and a
 * name that is not in the table leaves an empty space of the same size. Some entries reuse
 * drawings of `appIcons` and `baseIcons`. They are read straight from those tables, so a
 * replacement in `overrideIcons` changes what `Icon` shows but not the category picture.
 */
import type { CategoryIconKey } from "#shared/commerce/category-icons.ts";
import { appIcons } from "./app-icons.ts";
import { baseIcons } from "./base-icons.ts";
import { circle, type IconDrawing } from "./drawing.ts";

/**
 * Shared by `pickles` and `jams-spreads`. The lid is a closed box from (4.5, 2.5) to (11.5, 5).
 * The body is left open at the top, from (5, 5) round to (11, 5), because the lower edge of the
 * lid already closes it. Between y 7 and 12.5 the walls are straight, at x 3.5 and 12.5. The two
 * label lines of `jams-spreads`, at y 8 and 11, run exactly from wall to wall, so moving a wall
 * means changing their start and length too. `pickles` puts two upright strokes inside, from y 8.5
 * to 11.2.
 */
const jar = "M4.5 2.5h7V5h-7zM5 5 3.5 7v5.5A1.5 1.5 0 0 0 5 14h6a1.5 1.5 0 0 0 1.5-1.5V7L11 5";
/**
 * Shared by `breakfast`, `rice` and `noodles-pasta`. The rim lies at y 8 from x 2.5 to 13.5, which
 * is 11 units, and the arc's radius of 5.5 is half of that, so the bowl is an exact half circle
 * that reaches down to y 13.5. A larger radius over the same rim would make a shallower dish. What
 * is in the bowl goes above the rim: the heap of `rice` starts and ends on it, at (4, 8) and (12,
 * 8), and the upright strokes of `noodles-pasta` start on it too. If the rim moves, these have to
 * move with it.
 */
const bowl = "M2.5 8h11a5.5 5.5 0 0 1-11 0z";
/**
 * Shared by `batteries` and `battery-chargers`. The case runs from (2, 5) to (12.5, 11), and the
 * terminal is a separate stroke at x 14.5. With a stroke 1.5 units wide, the case ends at 13.25
 * and the terminal begins at 13.75, so half a unit stays clear between them; moving either one
 * closer soon joins them. The additions have to fit inside the case: three bars from y 7 to 9 in
 * one picture, and a bolt from y 6 to 10.2 in the other.
 */
const battery = "M2 5h10.5v6H2zM14.5 7v2";

/** What shops sell, one picture for each category icon. */
export const categoryIcons: Record<CategoryIconKey, IconDrawing> = {
  // Grocery
  bakery: "M2.5 6.8c0-3.3 11-3.3 11 0 0 1-.6 1.7-1.5 1.9V13H4V8.7c-.9-.2-1.5-.9-1.5-1.9zM6.5 7v2.5M9.5 7v2.5",
  beverages: "M4 5h8l-1 9H5zM8 5l1.5-3H12M4.5 8.5h7",
  "biscuits-cookies": `${circle(8, 8, 6)}M6 6v.01M10 6.5v.01M6.5 10v.01M10.3 10.3v.01`,
  breakfast: `${bowl}M5.5 5.5v-2M8 5.5v-2M10.5 5.5v-2`,
  chocolate: "M3.5 2h9v12h-9zM8 2v12M3.5 6h9M3.5 10h9",
  confectionery: `${circle(8, 8, 2.9)}M5.3 6.7 2 4.7v6.6l3.3-2M10.7 6.7 14 4.7v6.6l-3.3-2`,
  "cooking-pastes": "M3 6.8h10v1.4a5 5 0 0 1-10 0zM8.5 6.8l3.5-4.6M6 14h4",
  dairy: "M4.5 6.3 6 2.5h4l1.5 3.8V14h-7zM4.5 6.3h7M4.5 10h7",
  "dry-fruits": "M8 2c3 2.5 4.5 5 4.5 7.5a4.5 4.5 0 0 1-9 0C3.5 7 5 4.5 8 2zM8 6v5M5.9 8.5v1.8M10.1 8.5v1.8",
  "edible-oils": "M6.5 2h3v3l2 2.5V14h-7V7.5l2-2.5zM4.5 10h7",
  eggs: "M8 2c2.6 0 4.5 4 4.5 7.2a4.5 4.5 0 0 1-9 0C3.5 6 5.4 2 8 2zM6 9.5a2 2 0 0 0 1.6 1.9",
  "fresh-fruits":
    "M8 5.2C6.5 4 3 4.3 3 8.3c0 2.8 1.8 5.5 3.5 5.5.7 0 1-.4 1.5-.4s.8.4 1.5.4c1.7 0 3.5-2.7 3.5-5.5 0-4-3.5-4.3-5-3.1zM8 5.2c0-1.7.8-2.7 2.2-3.2",
  vegetables: "M6.2 5.6a2.7 2.7 0 0 1 4.2 4.2L2.5 13.5zM9.3 5l.7-3M11 6.7l3-.7M10.3 5.7l3.2-3.2",
  rice: `${bowl}M4 8c0-4.6 8-4.6 8 0M7 6.3v.01M9.3 6.5v.01`,
  "flour-atta": "M5 4.7h6l1.5 3.3v4a2 2 0 0 1-2 2h-5a2 2 0 0 1-2-2V8zM5 4.7 4.3 2h7.4L11 4.7M6.5 10h3",
  "pulses-lentils": "M2.5 11.6C2 6 7 2 13.5 3.4 14 9.5 8.5 14 2.5 11.6zM6 9.9v.01M8.3 8v.01M10.6 6v.01",
  "spices-masala":
    "M10.6 5.2c2.4 4-1.6 8.8-8.1 8.3C7 12.5 7 9.2 7 6.8a1.9 1.9 0 0 1 3.6-1.6zM10 4.6c0-1.3.7-2.1 2-2.6",
  "salt-sugar": "M5 6h6l1 8H4zM5 6a3 3 0 0 1 6 0M6.5 9v.01M9.5 9v.01M8 11v.01",
  tea: "M2.5 6h8.5v3.5A3.5 3.5 0 0 1 7.5 13h-1.5a3.5 3.5 0 0 1-3.5-3.5zM11 7h1a1.7 1.7 0 0 1 0 3.4h-1.1M7 2.5v5.5M6 8.7h2",
  coffee: "M4.5 5.2h7l-.8 8.8H5.3zM3.5 5.2h9l-.8-2.7H4.3zM5 8.5h6",
  juices: "M4.5 6h7v8h-7zM8 6V3.5L10.7 2M4.5 9.5h7",
  "drinking-water": "M8 2c3 3.4 4.5 5.6 4.5 7.7a4.5 4.5 0 0 1-9 0C3.5 7.6 5 5.4 8 2zM6 10a2 2 0 0 0 1.8 1.9",
  "ice-cream": "M4 7a4 4 0 0 1 8 0zM4.5 7 8 14l3.5-7",
  "frozen-foods": "M8 2v12M2.8 5l10.4 6M13.2 5 2.8 11M6.3 3 8 4.6 9.7 3M6.3 13 8 11.4 9.7 13",
  "snacks-chips": `M4 2.5h8v11H4zM4 4.8h8M4 11.2h8${circle(8, 8, 1.2)}`,
  "noodles-pasta": `${bowl}M5 8V3.8M7.5 8V3.3M3.5 4.3l9.5-2`,
  "sauces-condiments": "M7 2h2l.5 3.4c1.3.5 2 1.6 2 3V14h-7V8.4c0-1.4.7-2.5 2-3zM4.5 9h7M4.5 11.7h7",
  pickles: `${jar}M6.5 8.5v2.7M9.5 8.5v2.7`,
  "jams-spreads": `${jar}M3.5 8h9M3.5 11h9`,
  "meat-poultry": `${circle(9.7, 6.3, 3.8)}M7 9l-2.3 2.3M4.7 11.3a1.3 1.3 0 1 0-2 .9 1.3 1.3 0 1 0 2-.9`,
  "fish-seafood": "M2 8c2.5-4 7-4.4 9.8-.6L14.2 5v6l-2.4-2.4C9 12.4 4.5 12 2 8zM5 7.4v.01",

  // Home
  "kitchen-dining":
    "M3 6.7h10V12a1.5 1.5 0 0 1-1.5 1.5h-7A1.5 1.5 0 0 1 3 12zM1.3 8.5H3M13 8.5h1.7M4 4.3h8M8 4.3V3",
  dishwashing: `${circle(7, 9, 5)}${circle(7, 9, 2)}${circle(13, 3.3, 0.9)}`,
  laundry: `M3 2h10v12H3z${circle(8, 9, 2.8)}M5.3 4.3h1.5M10.7 4.3v.01`,
  "household-cleaning": "M6 6h4l1.5 3v5h-7V9zM6.7 6V2.5h4.8M11.5 2.5v2M14 2.5v.01M14 5v.01",
  "paper-tissues": "M2 8h12v5.5H2zM5.5 8c0-3 1.7-2.7 2-5.7 1 1.5 3 2.2 3 5.7",
  furniture: "M4.5 2v12M4.5 8.5h7V14M4.5 2.5h1.2v6",
  "beds-mattresses": "M2 4v9M2 11h12M14 13V8.5H2M4 8.5v-2h4v2",
  sofas:
    "M4 7.5V5a1.5 1.5 0 0 1 1.5-1.5h5A1.5 1.5 0 0 1 12 5v2.5M2 7.5h2V10h8V7.5h2V12H2zM4 12v1.5M12 12v1.5",
  "tables-desks": "M2 5h12M3.5 5v8.5M12.5 5v8.5M8.5 5v3.5h4",
  "home-decor": "M2.5 2.5h11v11h-11zM2.5 11 6 7.5l3 3 2-2 2.5 2.5M10.3 5.5v.01",
  "curtains-blinds": "M2 2.5h12M3 2.5v11h2c1.5-3 2-6 2-11M13 2.5v11h-2c-1.5-3-2-6-2-11",
  "bedding-linen": "M3 4c3 1 7 1 10 0 .9 2.7.9 5.3 0 8-3-1-7-1-10 0-.9-2.7-.9-5.3 0-8z",
  "storage-organizers": "M3 2.5h10v11H3zM3 8h10M7 5.3h2M7 10.8h2",

  // Personal care
  "personal-care": "M5 8h6v6H5zM6.3 8V4.7l3.4-2.2V8",
  "hair-care": "M2.5 4.5h11v3.3h-11zM4 7.8v4M6 7.8v4M8 7.8v4M10 7.8v4M12 7.8v4",
  "oral-care": "M2 13.5 11.5 4M11.5 4l2 2M9.6 5.9l2 2M7.7 7.8l2 2",
  "bath-soap": `M4 8h8a2 2 0 0 1 2 2v1.5a2 2 0 0 1-2 2H4a2 2 0 0 1-2-2V10a2 2 0 0 1 2-2z${circle(6, 4.5, 1.1)}${circle(10.2, 3.3, 0.8)}`,
  "skin-care": "M4.3 2.5h7.4L10.5 11h-5zM6 11h4v2.7H6z",
  "baby-care": "M5 7h6v7H5zM5 7l1.5-2.2h3L11 7M7 4.8V3.2a1 1 0 0 1 2 0v1.6M5 9.5h2M5 11.7h2",
  "feminine-care": `${circle(8, 5.7, 3.7)}M8 9.4V14M5.8 11.8h4.4`,
  "health-wellness":
    "M8 13.5C4 10.8 2 8.6 2 6.2a3.2 3.2 0 0 1 6-1.4 3.2 3.2 0 0 1 6 1.4c0 2.4-2 4.6-6 7.3zM4.7 8h1.8l1-1.7 1.3 3 .9-1.3h1.6",
  medicines: "M3.3 8.7l5.4-5.4a2.8 2.8 0 0 1 4 4l-5.4 5.4a2.8 2.8 0 0 1-4-4zM6 6l4 4",

  // Fashion
  boutique:
    "M6.5 3.6a1.5 1.5 0 1 1 2.2 1.3c-.5.3-.7.6-.7 1.2l6 4.7c.6.5.3 1.2-.4 1.2H2.4c-.7 0-1-.7-.4-1.2l6-4.7",
  "womens-clothing": "M5.5 2.5 8 5l2.5-2.5L13 5l-1.8 2.2.8 6.3H4l.8-6.3L3 5z",
  "mens-clothing": "M5.5 2.5 2 4.5l1.2 3L5 6.8v6.7h6V6.8l1.8.7 1.2-3-3.5-2a2.5 2.5 0 0 1-5 0z",
  "childrens-clothing": "M5.5 2v3h5V2M4.5 5h7v5l1.2 3.5H9L8 11l-1 2.5H3.3L4.5 10z",
  dresses: "M6 2v2.5l-1 3L3 14h10l-2-6.5-1-3V2M6 4.3a2.2 2.2 0 0 0 4 0M5 7.5h6",
  "sarees-dupattas": "M5 2.5c0 4-2.5 7-2.5 11h11c0-4-2.5-7-2.5-11zM8.5 2.5c0 4.5-1.5 7.5-4 11",
  "kurtas-ethnic-wear": "M6 2 3 4l.7 4 1.3-.5V14h6V7.5l1.3.5L13 4l-3-2-2 1.5zM8 3.5V8",
  "trousers-jeans": "M4 2.5h8l1 11.5H9.3L8 6.5 6.7 14H3zM3.8 5h8.4",
  "winter-wear": "M5.5 2.5 2.5 4.3 2 12.5h2.5M10.5 2.5l3 1.8.5 8.2h-2.5M4.5 6.5v7h7v-7M5.5 2.5h5M8 2.5v11",
  innerwear: "M2.5 4.5h11v3c-3 .5-4 2.5-4 4.5h-3c0-2-1-4-4-4.5z",
  footwear: "M2 4.5c1.5 1.2 3 1.2 4-.3L9.5 8l3.5.8a1.3 1.3 0 0 1 1 1.3V12H2zM7.5 8 8.8 6.9",
  handbags: "M3 6.5h10l.8 7H2.2zM5 6.5V5a3 3 0 0 1 6 0v1.5M6.7 9.2h2.6",
  wallets: "M2.5 4h11v9h-11zM13.5 7h-3a1.5 1.5 0 0 0 0 3h3",
  belts: "M1.5 6H5M1.5 10H5M5 4.3h6v7.4H5zM8 8h6.5M11 6h3.5M11 10h3.5",
  "hats-caps": "M2 10.5a5 5 0 0 1 10 0M2 10.5h12.5c0-1.3-1-2-2.6-1.8M7 5.5v-1",
  scarves: "M4.5 2.5h7v2.8a3.5 3 0 0 1-7 0zM6.5 8.2V14h3V8.2M6.5 11.5h3",
  sunglasses: `${circle(4.5, 9, 2.5)}${circle(11.5, 9, 2.5)}M7 8.5a1.2 1.2 0 0 1 2 0M2 8.5l1-4M14 8.5l-1-4`,
  watches: `${circle(8, 8, 3.8)}M6 4.6 6.5 2h3l.5 2.6M6 11.4l.5 2.6h3l.5-2.6M8 6.3V8l1 .8`,
  jewellery: "M4.5 3h7L14 6.5l-6 7-6-7zM2 6.5h12M6 6.5l2 7 2-7",
  rings: `${circle(8, 10, 4)}M6.5 2h3L11 3.8 8 6 5 3.8z`,
  necklaces: `M3 2.5c0 5 2 7.3 5 7.3s5-2.3 5-7.3${circle(8, 12, 1.7)}`,
  earrings: `M4 3a1 1 0 1 1 1 1.2v3M10 3a1 1 0 1 1 1 1.2v3${circle(5, 9.6, 2.2)}${circle(11, 9.6, 2.2)}`,
  "hair-accessories": `M7 7.4 2.5 4.5v7L7 8.6M9 7.4l4.5-2.9v7L9 8.6${circle(8, 8, 1.1)}`,
  "fabrics-textiles": `${circle(4.5, 5, 2.2)}M4.5 2.8h7a2.2 2.2 0 0 1 2.2 2.2v8.5h-7V5`,
  "sewing-supplies": "M3 3.5h10v10h-3v-6H3zM2 13.5h12M5 7.5v3",
  buttons: `${circle(8, 8, 6)}M6.3 6.3v.01M9.7 6.3v.01M6.3 9.7v.01M9.7 9.7v.01`,
  "threads-yarn": "M4 2.5h8M4 13.5h8M5 2.5v11M11 2.5v11M5 6.5l6-1.5M5 9l6-1.5M5 11.5l6-1.5",
  embroidery: `${circle(8, 9, 5)}M6.7 2h2.6v2H6.7zM8 7v4M6.3 8l3.4 2M9.7 8l-3.4 2`,
  "tailoring-tools": `${circle(4.5, 4.5, 1.9)}${circle(4.5, 11.5, 1.9)}M6 5.8l7.5 6.2M6 10.2 13.5 4`,
  "measuring-tapes": `${circle(6.5, 7, 4.5)}${circle(6.5, 7, 1.4)}M6.5 11.5H14V9M11.5 11.5V9.8`,

  // Electricals
  electronics: "M2 3h12v8H2zM8 11v2.5M5 13.5h6",
  electricals: appIcons.snIntegrations,
  "light-bulbs": baseIcons.insights,
  "tube-lights": "M2 5h12v3H2zM4 5v3M12 5v3M5 11v2M8 11v2M11 11v2",
  "table-lamps": "M5.5 2.5h5l2 5h-9zM8 7.5v6M5 13.5h6",
  "wall-lights": "M3 3v10M3 8h4.5M8.5 5.5h3.5l1.8 5H6.7zM9 13v.01M11.5 13v.01",
  "floor-lamps": "M6.2 2h3.6l1.7 3.5h-7zM8 5.5V14M5.5 14h5",
  switches: "M3.5 2h9v12h-9zM6.3 5h3.4v6H6.3zM6.3 8h3.4",
  sockets: `M2.5 2.5h11v11h-11z${circle(8, 8, 3.3)}M6.8 8v.01M9.2 8v.01`,
  "wires-cables": "M2.5 13V7.5a2.8 2.8 0 0 1 5.5 0v1a2.8 2.8 0 0 0 5.5 0V3M1.5 13h2M12.5 3h2",
  batteries: `${battery}M4.5 7v2M7 7v2M9.5 7v2`,
  "battery-chargers": `${battery}M7.8 6 6 8.2h2.6L6.8 10.2`,
  "circuit-breakers": "M3 2h10v12H3zM8 2v3M8 11v3M8 11 5.7 6.3",
  "solar-panels": "M4 3h8l2 7H2zM8 3v7M3 6.5h10M8 10v3.5M5.5 13.5h5",
  fans: `${circle(8, 8, 1)}M8 7c-.8-2.5-.3-4.8 1.7-4.8 2.2 0 2.3 3.2-.8 5.2M8.9 8.5c2.5.6 4.3 2.2 3.3 4-1.1 1.9-4 .4-4.1-3.3M7.1 8.5c-1.8 1.9-4 2.7-5 1-1.1-1.9 1.6-3.7 4.9-1.8`,
  "air-conditioners": "M2 3.5h12v5H2zM4.5 6.2h7M5 11v2M8 11v2M11 11v2",
  "mobile-accessories": "M4.5 2h7v12h-7zM7.5 11.7h1",
  "computer-accessories": "M3.5 3.5h9V10h-9zM1.5 12.5h13",
  "cameras-photography": `M2 5h3l1-2h4l1 2h3v8H2z${circle(8, 8.8, 2.3)}`,

  // Hardware
  "hardware-tools":
    "M10.3 2.3a3.4 3.4 0 0 0-3.5 4.6L2.5 11.2l2.3 2.3 4.3-4.3a3.4 3.4 0 0 0 4.6-3.5L11.5 7.5 8.5 4.5z",
  "power-tools": "M2 3.5h8v4.5H2zM10 4.7h2v2h-2M12 5.7h2.5M3.5 8 3 13.5h3.5L7 8",
  "hand-tools": "M3.5 3h7L13 5v1.5H3.5zM6.3 6.5V14h2.4V6.5",
  screwdrivers: "M6 2h4v5.5L9 9H7L6 7.5zM8 9v5M7 14h2",
  fasteners: "M5 2.5h6v2H5zM6.5 4.5v7L8 14l1.5-2.5v-7M6.5 7.7l3-1M6.5 10.2l3-1",
  "nuts-bolts": `M5 2.8h6L14 8l-3 5.2H5L2 8z${circle(8, 8, 2.4)}`,
  "measuring-tools": "M2 10.5 10.5 2 14 5.5 5.5 14zM4.5 8l1.7 1.7M7 5.5l1.7 1.7",
  "cutting-tools": "M2 9.5V8l8-3.5v5L8.7 11 7.3 9.5 6 11 4.7 9.5 3.3 11zM10 4.5h4v5h-4",
  "clamps-vices": "M12 4.5v-2H4v11h8V11M12 11V8M10.3 8h3.4M10.3 4.7h3.4",
  "tool-boxes": "M2 6h12v7.5H2zM5.5 6V3.3h5V6M2 9.5h4.5M9.5 9.5H14M6.5 8.3h3v2.4h-3z",
  ladders: "M5 2v12M11 2v12M5 5h6M5 8h6M5 11h6",
  "safety-helmets": "M3 10.5V9a5 5 0 0 1 10 0v1.5M1.8 10.5h12.4v1.8H1.8zM6.5 4.3V8M9.5 4.3V8",
  "safety-gloves":
    "M4.7 14V9L2.5 6.7l1.2-1.2 1.8 1.3V3.3a1 1 0 0 1 2 0V6M7.5 5.5V2.6a1 1 0 0 1 2 0V6M9.5 5.5V3.5a1 1 0 0 1 2 0V10l-.7 4zM4.7 11.5h6.6",
  "safety-goggles": "M2 6h12v2.7a2.8 2.8 0 0 1-5 1.7L8 9.2l-1 1.2a2.8 2.8 0 0 1-5-1.7zM2 6 1 4.5M14 6l1-1.5",
  paints: "M3 6h10v8H3zM3 6a5 3.5 0 0 1 10 0M5.5 6v3.3a1 1 0 0 0 2 0V6",
  "paint-brushes": "M5 2h6v5.5H5zM5 7.5l2 2V14h2V9.5l2-2M8 2v2.5",
  "paint-rollers": "M2.5 2.5h9v4h-9zM11.5 4.5H14V8H8v2.5M7 10.5h2V14H7z",
  plumbing: "M2 4.5h5.5a4 4 0 0 1 4 4V13M2 8.5h4A1.5 1.5 0 0 1 7.5 10v3M2 3.5v6M6.5 13.5h6",
  "water-taps": "M2.5 6.5H9a3 3 0 0 1 3 3V11H9V9.5H2.5zM6.5 6.5v-3M4.5 3.5h4M10.5 13v1",
  "pipes-fittings": "M2 4.5h12v4H9.8V13H6.2V8.5H2zM4 4.5v4M12 4.5v4M5.2 13h5.6",
  "water-pumps": `${circle(6.5, 9, 4)}${circle(6.5, 9, 1)}M6.5 5V2.5H12M12 1.5v2M10.5 9H14M14 8v2M3.5 14h6`,
  "bathroom-fittings": "M2.5 14V5a2.7 2.7 0 0 1 5.5 0v1M5 9a3 3 0 0 1 6 0zM6 11.3v1M8 11.3v2M10 11.3v1",
  sanitaryware: "M4 7.5V2h3.5v5.5M3 7.5h10a5 5 0 0 1-3.7 4.3L9.7 14H5.5l.3-2.3A5 5 0 0 1 3 7.5z",
  "door-locks": `M3.5 7h9v7h-9zM5.5 7V4.8a2.5 2.5 0 0 1 5 0V7${circle(8, 10.5, 0.5)}`,
  "keys-key-cutting": `${circle(5, 11, 2.7)}M7 9.1 13.5 2.5M11 5l2 2M9 7l1.5 1.5`,
  doors: "M4 14V2h8v12M2.5 14h11M9.7 8.3v.01",
  windows: "M3 2.5h10v11H3zM8 2.5v11M3 8h10",
  "timber-plywood": "M2 5.5 5 3h9l-3 2.5zM2 5.5h9V9H2zM11 9l3-2.5V3M2 9v3.5h9V9M11 12.5l3-2.5V6.5",
  "bricks-blocks": "M2 4h12v8H2zM2 8h12M8 4v4M5 8v4M11 8v4",
  "cement-concrete": "M4 2.5h8l-.5 2.5.5 8.5H4L4.5 5zM4.5 5h7M6.5 8h3M6.5 10.5h3",
  roofing: "M1.5 8.5 8 3l6.5 5.5M3.5 7v6.5h9V7",
  "tiles-flooring": "M2.5 2.5h11v11h-11zM8 2.5 13.5 8 8 13.5 2.5 8z",
  "adhesives-sealants": "M8 1.8l1 3.2H7zM5.5 8 7 5h2l1.5 3v6h-5zM5.5 10.7h5",
  "wire-mesh-fencing": "M2.5 2.5v11M13.5 2.5v11M2.5 4l11 8M2.5 12l11-8M2.5 8 8 4l5.5 4L8 12z",
  "ropes-chains": appIcons.linkChain,
  "gardening-tools":
    "M8 14V8.5M8 8.5c0-3-2-4.7-5.5-4.7 0 3 2 4.7 5.5 4.7zM8 10.5c0-2.7 1.8-4.2 5.5-4.2 0 3-1.8 4.2-5.5 4.2",

  // Stationery, gifts and more
  "all-items": appIcons.snModules,
  stationery: baseIcons.edit,
  books:
    "M8 4.5C6.5 3.3 4.5 3 2 3v9.5c2.5 0 4.5.3 6 1.5 1.5-1.2 3.5-1.5 6-1.5V3c-2.5 0-4.5.3-6 1.5zM8 4.5V14",
  gifts: appIcons.loyRedeemed,
  "toys-games":
    "M4.5 4.5h7a3 3 0 0 1 3 3L14 11a1.6 1.6 0 0 1-3 .7L10 10H6l-1 1.7A1.6 1.6 0 0 1 2 11l-.5-3.5a3 3 0 0 1 3-3zM4.3 7.2h2M5.3 6.2v2M10.7 7.2v.01",
  "sports-fitness": "M2 6.5v3M4.2 4.5v7M4.2 8h7.6M11.8 4.5v7M14 6.5v3",
  "musical-instruments": `M6 12V3.5L13 2v8.5${circle(4.3, 12, 1.7)}${circle(11.3, 10.5, 1.7)}`,
  "travel-luggage": "M3.5 5h9v8h-9zM6 5V2h4v3M5.5 13v1.2M10.5 13v1.2M6.3 7.5v3M9.7 7.5v3",
  "pet-care": `${circle(3.7, 7, 1)}${circle(6.2, 3.8, 1)}${circle(9.8, 3.8, 1)}${circle(12.3, 7, 1)}M8 7.8c2 0 3.5 2.3 3.5 3.9 0 1.6-1.7 1.8-3.5 1.2-1.8.6-3.5.4-3.5-1.2 0-1.6 1.5-3.9 3.5-3.9z`,
  "automotive-parts": "M2 11.5V8l1.7-4h8.6L14 8v3.5zM2 8h12M4 11.5V13M12 11.5V13M4.7 9.8v.01M11.3 9.8v.01",
  "bicycle-accessories": `${circle(4, 10.5, 2.7)}${circle(12, 10.5, 2.7)}M4 10.5 6.3 6h4.2l1.5 4.5M6.3 6l1.5 4.5 2.7-4.5M5.3 4.3h2M10.5 6 10 3.5h1.7`,
  "agriculture-supplies":
    "M8 14V5M8 5c-.8-1-.8-2 0-3 .8 1 .8 2 0 3M8 8c-2.2 0-3.3-1.2-3.3-3.3M8 8c2.2 0 3.3-1.2 3.3-3.3M8 11c-2.2 0-3.3-1.2-3.3-3.3M8 11c2.2 0 3.3-1.2 3.3-3.3",
};
