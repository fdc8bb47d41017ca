// The page's side of the bridge. A page calls the application by
//     pageBridge.call('submit', answer => …, [7], true);
// with null in place of a function where it wants no answer. The application calls the page's global
// functions, also by dotted paths.
(function () {
  'use strict';
  const PREFIX = 'vevev:[SWVData]';
  const ANSWER = '[SWVMethod]';
  const answers = {};
  let baseDelay = 500;
  let delay = 0;
  let lastCall = Date.now();

  // Base64 takes one byte a character, so all others go as \uXXXX. The application writes so too.
  const escaped = character => '\\u' + character.charCodeAt(0).toString(16).padStart(4, '0');
  const encode = message => btoa(JSON.stringify(message).replace(/[^\x00-\x7f]/g, escaped));
  const decode = text => JSON.parse(atob(text));

  // The web view would lose calls that follow each other at once.
  function send(message) {
    const now = Date.now();
    delay = now - lastCall < baseDelay ? delay + baseDelay : 0;
    lastCall = now;
    setTimeout(() => { window.location.href = PREFIX + encode(message); }, delay);
  }

  function find(method) {
    if (method.includes(ANSWER))
      return answers[method];
    return method.split('.').reduce((object, name) => object[name], window);
  }

  const bridge = window.pageBridge = {
    paths: null,
    domLoaded: () => null,
    deviceReady: () => {},
    setDelay(milliseconds) { baseDelay = milliseconds; },

    call(method, onAnswer, ...values) {
      const message = { method, arguments: values };
      if (onAnswer) {
        message.callBack = ANSWER + method;
        answers[message.callBack] = onAnswer;
      }
      send(message);
    },

    // Called by the application.
    receive(text) {
      setTimeout(() => {
        const message = decode(text);
        const result = find(message.method).apply(null, message.arguments);
        if (message.callBack)
          send({ method: message.callBack, arguments: [result === undefined ? null : result] });
      }, 0);
    }
  };

  document.addEventListener('DOMContentLoaded', () => {
    bridge.call('___onDomReady', () => {}, bridge.domLoaded());
  });
  window.addEventListener('load', () => {
    bridge.call('___getFilePaths', paths => {
      bridge.paths = paths;
      bridge.deviceReady();
      setTimeout(() => bridge.call('___onDeviceReady', null), 1);
    });
  });
})();
