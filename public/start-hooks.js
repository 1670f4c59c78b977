// Start hooks of the page, run before the app. A page of its own kind may define them in another way; all are page globals.
(function () {
  'use strict';

  const log = console.log;
  const mute = () => {};

  window.dataLayer = window.dataLayer || [];
  window.gtag = function () {
    window.dataLayer.push(arguments);
  };

  /** Runs after each context document: sends the browser to the brand's home, or gives the page the brand's looks. */
  window.kolvexInit = function () {
    const page = window.kolvex;
    if (!page) return;
    const context = page.context || {};
    const home = context.domain && context.domain.home;
    if (home && location.pathname === '/' && !page.aliasUrl) {
      const hasQuery = home.includes('?');
      // What signs in has left the address, and the home may lie on another host.
      const keys = new URLSearchParams(window.addressKeys || {}).toString();
      const query = [hasQuery ? '' : location.search.slice(1), keys].filter(Boolean).join('&');
      // Replaced, so that the way back does not end here again.
      location.replace(query ? home + (hasQuery ? '&' : '?') + query : home);
      return;
    }
    if (page.css) window.addStyle(page.css);
    (page.sheets || []).forEach(window.loadSheet);
    window.delayInit();
    window.checkLog();
  };

  window.addStyle = function (text) {
    const style = document.createElement('style');
    style.textContent = text;
    document.head.append(style);
  };

  window.loadSheet = function (url) {
    const link = document.createElement('link');
    link.rel = 'stylesheet';
    link.media = 'all';
    link.href = url;
    document.head.append(link);
  };

  /** Shows the serving page's preloader. */
  window.preloader = function () {
    const page = window.kolvex || {};
    if (page.preloader) document.body.insertAdjacentHTML('beforeend', page.preloader);
    const logo = document.getElementById('prelogo');
    if (logo && page.context && page.context.domain && page.context.domain.hideLogo) logo.hidden = true;
  };

  window.dismissPreLoader = function () {
    if (window.kolvex) window.kolvex.preloader = null;
    const element = document.getElementById('preloader');
    if (element) element.classList.add('preloader-hidden');
  };

  /** A browser that blocks site data throws at every use of its store; some web views have none. */
  function withStore(use) {
    try {
      return use(localStorage);
    } catch {
      return null;
    }
  }

  window.enableLog = function () {
    console.log = log;
    withStore((store) => store.setItem('enableLog', 'true'));
  };

  window.disableLog = function () {
    console.log = mute;
    withStore((store) => store.removeItem('enableLog'));
  };

  window.checkLog = function () {
    if (!withStore((store) => store.getItem('enableLog'))) window.disableLog();
  };

  window.delayInit = function () {
    window.initFBA(window.kolvex && window.kolvex.context && window.kolvex.context.fbPixel);
  };

  /** Calls wait in a queue until the outside script has loaded and takes them over. */
  window.initFBA = function (pixelId) {
    if (!pixelId || window.fbq) return;
    const pixel = function () {
      if (pixel.callMethod) pixel.callMethod.apply(pixel, arguments);
      else pixel.queue.push(arguments);
    };
    Object.assign(pixel, { push: pixel, loaded: true, version: '2.0', queue: [] });
    window.fbq = window._fbq = pixel;
    const script = document.createElement('script');
    script.async = true;
    script.src = 'https://connect.facebook.net/en_US/fbevents.js';
    document.head.append(script);
    pixel('init', pixelId);
    pixel('track', 'PageView');
  };

  document.documentElement.classList.add('has-hooks');

  // The line may drop before the app's own script is there. An app that starts after all replaces this.
  window.addEventListener('load', function () {
    const spinner = document.querySelector('app-root:not([ng-version]) > .start-spinner');
    if (!spinner) return;
    spinner.outerHTML =
      '<div class="start-failure" role="alert"><p>We can\'t reach the server. Please check your connection and try again.</p>' +
      '<button type="button" class="ui-btn ui-btn-secondary">Reload</button></div>';
    document.querySelector('.start-failure button').addEventListener('click', () => location.reload());
  });

  // A long press must not open the web view's own menu.
  window.addEventListener('load', function () {
    document.body.style.setProperty('-webkit-touch-callout', 'none');
  });
})();
