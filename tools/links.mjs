/**
 * Where to begin, printed by the commands that open the demo restaurant.
 * @param {number} port
 */
export function printLinks(port) {
  const address = `http://localhost:${port}`;
  const store = `${address}/order/store`;
  console.log(`
Forkly Kitchen is open:  ${address}

  Takeaway               ${store}/101/mode/takeaway
  At table A3            ${store}/101/mode/byod?spot=A3
  As a signed-in member  ${store}/101/mode/takeaway?sessionToken=demo
  A food court           ${store}/201/mode/takeaway?courtId=50

Stop with Ctrl+C.`);
}
