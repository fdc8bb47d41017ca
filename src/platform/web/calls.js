// Runs in every page before the page's own scripts. A page calls by an address, and the engine would take that for
// a way to another page: it gives up whatever else the page has under way. So nobody goes there, and the address is
// handed over by a message that only the application can tell from the page's own.
(function () {
  'use strict';
  navigation.addEventListener('navigate', event => {
    const { url } = event.destination;
    if (!url.startsWith('vevev:'))
      return;
    event.preventDefault();
    console.log('%MARK%' + location.origin + ' ' + url);
  });
})();
