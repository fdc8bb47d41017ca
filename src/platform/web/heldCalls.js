// Runs in every page before the page's own scripts. The engine takes a call for a way to another page, and would
// give up what has not come of this one. So calls wait until the page is loaded.
(function () {
  'use strict';
  const longest = 3000;
  let held = []; // null once they need not wait

  function send() {
    const calls = held || [];
    held = null;
    calls.forEach(call => { location.href = call; });
  }

  // Where a part of the page never comes, nor would the page's load event. The calls make the page complete.
  function giveUpParts() {
    if (document.readyState === 'loading')
      setTimeout(giveUpParts, longest);
    else if (document.readyState === 'interactive') {
      send();
      window.dispatchEvent(new Event('load'));
    }
  }

  navigation.addEventListener('navigate', event => {
    const address = event.destination.url;
    if (!held || !address.startsWith('vevev:'))
      return;
    event.preventDefault();
    if (held.push(address) === 1)
      setTimeout(giveUpParts, longest);
  });
  window.addEventListener('load', () => setTimeout(send)); // after what the page does then
})();
