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
  A food court           ${address}/home/court/50
  A member's home        ${address}/crm/brand/10/home?sessionToken=demo
  Another brand's app    ${address}/app/home/brand/47

  Log in as              meilin@forkly.example with Demo1234!
  Pay with the card      4242 4242 4242 4242, any future date and security code
  Promo code             WELCOME10

Stop with Ctrl+C.`);
}
