// npm run browsers: one visit from the menu to the receipt in WebKit, as on an iPhone, and in Firefox, which no other test runs in. And two to a
// bank on another site, in browsers that keep the shop's page for a step back: the tests' headless shell keeps none.
import { spawn, spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { chromium } from '@playwright/test';
import { startServer } from '../server/server.ts';
import { buildApp } from './build.mjs';
import { freePort } from './free-port.mjs';

/**
 * In milliseconds, for each wait by itself and not for a whole visit.
 */
const PATIENCE = 30_000;
/** The app drops taps on what has only just come up. */
const LOOK = 1300;
/**
 * The key under which WebDriver's answers hold the id of an element. The Chromium commands answer
 * with it too, so that `find` reads all browsers alike.
 */
const ELEMENT = 'element-6066-11e4-a52e-4f735466cecf';

/**
 * Repeats `act` until it doesn't throw, with 200 ms between tries, and returns its result. The
 * time is checked only after a failure, so there is at least one try, and a slow one may run past
 * the end. The last error is passed on under the name of what was awaited.
 */
async function until(what, act) {
  for (const end = Date.now() + PATIENCE; ; await wait(200)) {
    try {
      return await act();
    } catch (error) {
      if (Date.now() > end) throw new Error(`${what}: ${error.message}`, { cause: error });
    }
  }
}

/** Commands of WebDriver, as Debian's driver for WebKit takes them. */
async function openWebKit(port) {
  // `detached` gives the wrapper a process group of its own, which `close` ends as a whole by the
  // negative id. Killing only the wrapper could leave the driver or the virtual screen running.
  const driver = spawn('xvfb-run', ['--auto-servernum', 'WebKitWebDriver', `--port=${port}`], {
    detached: true,
  });
  const ask = async (method, path, params) => {
    const body = method === 'POST' ? JSON.stringify(params) : undefined;
    const response = await fetch(`http://127.0.0.1:${port}/session${path}`, { method, body });
    const { value } = await response.json();
    if (!response.ok) throw new Error(value.message || value.error);
    return value;
  };
  // The driver needs a while before it listens, so the request for a session is itself repeated
  // until it succeeds.
  const { sessionId } = await until('WebKit', () => ask('POST', '', { capabilities: {} }));
  // Translates the command names, which Firefox takes as they are, into the paths of WebDriver
  // over HTTP. A new command needs an entry here and one in `openChromium`.
  const paths = {
    Navigate: () => 'url',
    SetWindowRect: () => 'window/rect',
    FindElement: () => 'element',
    ElementClick: ({ id }) => `element/${id}/click`,
    ElementSendKeys: ({ id }) => `element/${id}/value`,
    ExecuteScript: () => 'execute/sync',
    Back: () => 'back',
  };
  return {
    send: (name, params) => ask('POST', `/${sessionId}/${paths[name](params)}`, params),
    close: async () => {
      await ask('DELETE', `/${sessionId}`);
      process.kill(-driver.pid);
    },
  };
}

/** Firefox takes the same commands by itself, on a plain socket. */
async function openFirefox(port) {
  const profile = mkdtempSync(join(tmpdir(), 'firefox-'));
  // Firefox reads this file as it starts, so the port must be written before the launch.
  writeFileSync(join(profile, 'user.js'), `user_pref('marionette.port', ${port});`);
  const browser = spawn('firefox-esr', ['--headless', '--marionette', '--profile', profile]);
  const socket = await until('Firefox', async () => {
    const socket = connect(port, '127.0.0.1');
    // Firefox speaks first. Waiting for its greeting proves that it is ready, and also uses the
    // greeting up before the reader below is attached, which would find no command that it
    // answers.
    await new Promise((done, fail) => socket.once('data', done).once('error', fail));
    return socket;
  });
  let received = Buffer.alloc(0);
  const waiting = new Map();
  // Each message is its length in bytes, a colon and JSON. For `13:[1,1,null,{}]`, `start` is 3
  // and `end` 16. A chunk may hold part of a message or several, so the rest stays in `received`
  // and the loop goes on until no whole message is left.
  socket.on('data', (data) => {
    received = Buffer.concat([received, data]);
    for (;;) {
      const start = received.indexOf(':') + 1;
      const end = start + Number(received.subarray(0, start - 1));
      if (!start || received.length < end) return;
      const [, id, error, result] = JSON.parse(received.subarray(start, end));
      received = received.subarray(end);
      const { done, fail } = waiting.get(id);
      if (error) fail(new Error(error.message));
      else done(result?.value);
    }
  });
  let count = 0;
  const send = (name, params) =>
    new Promise((done, fail) => {
      // The leading 0 marks a command, and the count is the id by which its answer finds the right
      // promise. The length is counted in bytes, since a character outside ASCII takes more than
      // one.
      const message = JSON.stringify([0, ++count, `WebDriver:${name}`, params]);
      waiting.set(count, { done, fail });
      socket.write(`${Buffer.byteLength(message)}:${message}`);
    });
  await send('NewSession', {});
  return {
    send,
    close: async () => {
      // Listens before the kill, so the exit can't be missed, and removes the profile only when
      // Firefox no longer writes to it.
      const ended = new Promise((done) => browser.once('exit', done));
      browser.kill();
      await ended;
      rmSync(profile, { recursive: true });
    },
  };
}

/** The whole browser, which can keep pages, behind the same commands. */
async function openChromium() {
  // Playwright switches the back-forward cache off by default; dropping that switch lets the
  // browser keep pages as it does for guests.
  const browser = await chromium.launch({
    executablePath: spawnSync('which', ['chromium']).stdout.toString().trim(),
    args: ['--headless=new'],
    ignoreDefaultArgs: ['--disable-back-forward-cache'],
  });
  const page = await browser.newPage();
  const at = (path) => page.locator(`xpath=${path}`).first();
  // An element's id here is simply its XPath, looked up again at each use, so it survives a
  // redraw. There is no `ExecuteScript`, so `stepBackAfterPaying` can't run on these commands.
  const acts = {
    Navigate: ({ url }) => page.goto(url),
    SetWindowRect: (size) => page.setViewportSize(size),
    FindElement: async ({ value }) => {
      // Throws as the other drivers do for a missing element, which is what makes `until` try
      // again.
      if (!(await at(value).count())) throw new Error('is not there');
      return { [ELEMENT]: value };
    },
    ElementClick: ({ id }) => at(id).click({ timeout: 5000 }),
    ElementSendKeys: ({ id, text }) => at(id).fill(text),
    Back: () => page.evaluate('history.back()'),
  };
  return { send: (name, params) => acts[name](params), close: () => browser.close() };
}

const RECEIPT = "//app-order-card[contains(., 'We have your order')]";

/**
 * Orders one dish as a guest and waits for the receipt. `returnFromBank` takes over after "Place
 * Order" for payments that leave the shop; it gets the helpers and must end where the receipt can
 * appear.
 */
async function visit({ send }, shop, payment = 'Cash', returnFromBank = undefined) {
  const find = async (value) => (await send('FindElement', { using: 'xpath', value }))[ELEMENT];
  const tap = async (path) => {
    await until(path, () => find(path));
    await wait(LOOK);
    // Finds the element again after the pause, because a redraw in between may have made the first
    // id stale.
    await until(path, async () => send('ElementClick', { id: await find(path) }));
  };
  const type = (label, text) =>
    until(label, async () => {
      // Goes from the label's text through its `for` to the input with that id, so the test needs
      // to know no ids.
      const id = await find(`//app-contact-fields//input[@id=//label[contains(., '${label}')]/@for]`);
      await send('ElementSendKeys', { id, text });
    });
  const button = (name, place = '') => `${place}//button[contains(normalize-space(), '${name}')]`;

  await send('SetWindowRect', { width: 480, height: 900 });
  await send('Navigate', { url: `${shop}/order/store/414/mode/takeaway` });
  await tap("//app-item-card[contains(., 'Nasi Lemak')]//button[contains(@class, 'add-btn')]");
  await tap("//button[contains(@class, 'bag-btn')]");
  await tap(button('Checkout'));
  await type('Name', 'Maya');
  await type('Mobile Number', '81234567');
  await type('Email', 'maya@example.com');
  await tap(button('', "//*[@id='section-payment']"));
  await tap(`//app-payment-step//*[@role='radio' and contains(., '${payment}')]`);
  await tap(button('Apply', '//app-payment-step'));
  await tap(button('Place Order'));
  await returnFromBank?.({ send, tap, find });
  await until('receipt', () => find(RECEIPT));
}

/** The money has gone, and the guest steps back in place of "Continue". */
async function stepBackAfterPaying({ send, find }) {
  await until('bank', () => find("//button[. = 'Pay']"));
  const address = await send('ExecuteScript', { script: 'return document.forms[0].action', args: [] });
  // Sent from this script and not from the page, so the browser stays at the bank while the
  // payment is decided. The redirect is not followed, which leaves the way back to the browser.
  await fetch(address, {
    method: 'POST',
    body: new URLSearchParams({ decision: 'pay' }),
    redirect: 'manual',
  });
  await send('Back', {});
}

/**
 * Goes back twice, from the receipt to the bank and from there to the shop's page, after which
 * `visit` expects the receipt once more.
 */
async function stepBackFromReceipt({ send, tap, find }) {
  await tap("//button[. = 'Pay']");
  await until('receipt', () => find(RECEIPT));
  await send('Back', {});
  await until('bank', () => find("//h1[. = 'Demo Bank']"));
  await send('Back', {});
}

const { pages } = await buildApp();
if (!pages) process.exit(1);
process.env.BANK_ELSEWHERE = '1';
const shop = `http://localhost:${await startServer(pages, await freePort())}`;
const HOSTED_PAGE = 'Credit card (C2P)';
// `how` holds the payment and the way back from the bank; where both are left out, `visit` pays in
// cash and skips the bank.
for (const [name, open, what, ...how] of [
  ['WebKit', openWebKit, 'from the menu to the receipt'],
  ['Firefox', openFirefox, 'from the menu to the receipt'],
  ['WebKit', openWebKit, 'paid at the bank, and back', HOSTED_PAGE, stepBackAfterPaying],
  ['Chromium', openChromium, 'back from the receipt, past the bank', HOSTED_PAGE, stepBackFromReceipt],
]) {
  const browser = await open(await freePort());
  try {
    await visit(browser, shop, ...how);
    console.log(`✓ ${name}: ${what}`);
  } catch (error) {
    console.log(`✗ ${name}, ${what}: ${error.message}`);
    // Noted without stopping, so the other browsers still get their turn; the final exit passes
    // this code on.
    process.exitCode = 1;
  } finally {
    await browser.close();
  }
}
// The server still listens and would keep the process alive.
process.exit();
