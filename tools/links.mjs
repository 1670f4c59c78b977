/**
 * Where to begin, printed by the commands that open the demo restaurant, or the app with another backend.
 * @param {number} port
 * @param {string} [backend]
 */
export function printLinks(port, backend) {
  const address = `http://localhost:${port}`;
  if (backend)
    return console.log(`\nThe app is open:  ${address}\nIts backend:      ${backend}\n\nStop with Ctrl+C.`);
  const store = `${address}/order/store`;
  console.log(`
Forkly Kitchen is open:  ${address}

  The menu               ${store}/101/mode/takeaway
  As on an iPhone        ${address}/?playDevice=iphone
  At table A3            ${store}/101/mode/byod?spot=A3
  A food court           ${address}/home/court/50
  A member's home        ${address}/crm/brand/10/home?sessionToken=demo
  Another brand's app    ${address}/app/home/brand/47

  Log in as              meilin@forkly.example with Demo1234!
  Every one-time code    123456
  Pay with the card      4242 4242 4242 4242, any future date and security code
  Promo code             WELCOME10
  Deliver to             Bayfront

Stop with Ctrl+C.`);
}
