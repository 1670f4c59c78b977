export type Point = [longitude: number, latitude: number];

// prettier-ignore
const rows: [name: string, number: string, street: string, postal: string, latitude: number, longitude: number][] = [
  ['Bayfront Towers', '10', 'Bayfront Avenue', '018956', 1.2834, 103.8607],
  ['Bayfront Arcade', '2', 'Bayfront Avenue', '018972', 1.2838, 103.8591],
  ['Garden Domes', '18', 'Marina Gardens Drive', '018953', 1.2816, 103.8636],
  ['Marina Residences', '8', 'Marina Boulevard', '018981', 1.2794, 103.8545],
  ['Raffles Offices', '1', 'Raffles Place', '048616', 1.2843, 103.8511],
  ['Fullerton Pier', '1', 'Fullerton Road', '049213', 1.2863, 103.8539],
  ['Esplanade Theatres', '1', 'Esplanade Drive', '038981', 1.2898, 103.8558],
  ['Temasek Court', '3', 'Temasek Boulevard', '038983', 1.2949, 103.8583],
  ['Quayside Flats', '3', 'River Valley Road', '179024', 1.2906, 103.8465],
  ['Pagoda House', '48', 'Pagoda Street', '059207', 1.2834, 103.8443],
  ['Wallich Heights', '7', 'Wallich Street', '078884', 1.2768, 103.8457],
  ['Bugis Corner', '200', 'Victoria Street', '188021', 1.2995, 103.8554],
  ['Serangoon Arcade', '48', 'Serangoon Road', '217959', 1.3059, 103.8513],
  ['Orchard Court', '391', 'Orchard Road', '238872', 1.3026, 103.8345],
  ['Cluny Lodge', '1', 'Cluny Road', '259569', 1.3138, 103.8159],
  ['Tiong Bahru Flats', '302', 'Tiong Bahru Road', '168732', 1.2863, 103.8272],
  ['Harbourfront Quay', '1', 'Harbourfront Walk', '098585', 1.2664, 103.8222],
  ['Gillman Studios', '7', 'Lock Road', '108935', 1.2774, 103.8043],
  ['Holland Village', '25', 'Lorong Mambong', '277684', 1.3112, 103.7951],
  ['Novena Square', '238', 'Thomson Road', '307683', 1.3201, 103.8438],
  ['Toa Payoh Central', '480', 'Lorong 6 Toa Payoh', '310480', 1.3323, 103.8483],
  ['Bishan Court', '9', 'Bishan Place', '579837', 1.3502, 103.8488],
  ['Kallang Riverside', '1', 'Stadium Drive', '397629', 1.3039, 103.8748],
  ['Katong Shophouse', '112', 'East Coast Road', '428802', 1.3052, 103.905],
  ['Bedok Central', '311', 'New Upper Changi Road', '467360', 1.3248, 103.9293],
  ['Tampines Hub', '4', 'Tampines Central 5', '529510', 1.3525, 103.9447],
  ['Jurong Gateway', '50', 'Jurong Gateway Road', '608549', 1.3331, 103.7433],
  ['Clementi Heights', '3155', 'Commonwealth Avenue West', '129588', 1.315, 103.7645],
  ['Woodlands Square', '1', 'Woodlands Square', '738099', 1.436, 103.7861],
  ['Island Jetty', '1', 'Pulau Ubin', '508000', 1.4026, 103.9701],
];

/** What the demo's address search knows. */
export const places = rows.map(([name, AddressNumber, Street, PostalCode, latitude, longitude]) => ({
  Label: `${name}, ${AddressNumber} ${Street}, Singapore ${PostalCode}`,
  ...{ AddressNumber, Street, PostalCode, SubRegion: 'Singapore' },
  Geometry: { Point: [longitude, latitude] as Point },
}));

/** Flat, which does for one city on the equator. */
export function metresBetween(from: Point, to: Point): number {
  return Math.round(Math.hypot(from[0] - to[0], from[1] - to[1]) * 111_200);
}

export function placesNamed(query: string) {
  const words = query.toLowerCase().match(/[^\s,]+/g);
  return words ? places.filter(({ Label }) => words.every((word) => Label.toLowerCase().includes(word))) : [];
}

export function placesNear(point: Point) {
  const away = ({ Geometry }: (typeof places)[number]) => metresBetween(Geometry.Point, point);
  return [...places].sort((a, b) => away(a) - away(b));
}
