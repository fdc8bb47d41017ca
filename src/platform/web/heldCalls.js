// Runs in every page before the page's own scripts. The engine takes a call for a way to another page, and would
// give up what has not come of this one. So calls wait until the page is loaded.
(function () {
  'use strict';
  const longest = 3000;
  let held = []; // null once they need not wait
  let isCalling = false;

  function send() {
    const calls = held || [];
    held = null;
    calls.forEach(call => { location.href = call; });
  }

  // Where a part of the page never comes, nor would the page's load event. The calls make the page complete, and
  // scripts that it has put off until it is read would never run.
  function giveUpParts() {
    if (!performance.timing.domContentLoadedEventStart)
      setTimeout(giveUpParts, longest);
    else if (document.readyState === 'interactive') {
      send();
      window.dispatchEvent(new Event('load'));
    }
  }

  navigation.addEventListener('navigate', event => {
    const { url, sameDocument } = event.destination;
    const isCall = url.startsWith('vevev:');
    isCalling = isCall && !held;
    const isLeaving = !isCall && !sameDocument && !event.formData;
    if (!held || !(isCall || (isLeaving && held.length)))
      return;
    event.preventDefault();
    if (held.push(url) === 1)
      setTimeout(giveUpParts, longest);
    if (isLeaving)
      send(); // what the page has called, and then where it goes
  });
  // A page that calls does not leave.
  window.addEventListener('beforeunload', event => {
    if (isCalling)
      event.stopImmediatePropagation();
    isCalling = false;
  }, true);
  window.addEventListener('load', () => setTimeout(send)); // after what the page does then
})();
