// Checks by hand what a mini-program container offers to the page.
(function () {
  'use strict';

  const bridge = document.createElement('script');
  bridge.src = 'https://appx/web-view.min.js';
  // The script loads without holding up the page, so a check pressed before either handler has run
  // shows `undefined` as the status.
  bridge.onload = () => (window.alipayScriptStatus = 'success');
  bridge.onerror = () => (window.alipayScriptStatus = 'failed');
  document.head.append(bridge);

  document.getElementById('check').onclick = function () {
    alert(`MY Script Loaded:${window.alipayScriptStatus} Have MY Object:${!!window.my}`);
    alert(`Have Service Worker:${'serviceWorker' in navigator}`);
  };

  document.getElementById('call').onclick = function () {
    // Where `my` is not defined a press does nothing; otherwise the alert waits for the callback.
    if (window.my) window.my.getEnv((environment) => alert(JSON.stringify(environment)));
  };
})();
