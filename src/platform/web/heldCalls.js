// Runs in every page before the page's own scripts. The engine takes a call for a way to another page, and would
// give up what has not come of this one. So calls wait until the page is loaded.
(function () {
  'use strict';
  const longest = 3000;
  const longestForScripts = 15000; // since anything has come
  const start = Date.now();
  let lastPart = start;
  let lastTouch = 0;
  let held = []; // null once they need not wait
  let isTouched = false;
  let isLeaving = false;
  let isPosting = false;
  let isCalling = false;

  function send() {
    const calls = held || [];
    held = null;
    calls.forEach(call => { location.href = call; });
  }

  // Where a part of the page never comes, nor would the page's events. The calls make the page complete, and
  // scripts that it has put off until it is read would never run.
  function giveUpParts() {
    const { domContentLoadedEventStart: isRead, loadEventStart: isLoaded } = performance.timing;
    const isComplete = document.readyState === 'complete'; // also where the page has broken off its loading
    const mayCome = isLeaving || !(isRead || isComplete);
    if (!held || isPosting)
      return;
    if (mayCome && !isTouched && Date.now() - lastPart < longestForScripts) {
      setTimeout(giveUpParts, longest);
    } else if (held.length || isComplete || !(isRead || isLeaving)) {
      send();
      if (!isRead)
        document.dispatchEvent(new Event('DOMContentLoaded', { bubbles: true }));
      if (!isLoaded)
        window.dispatchEvent(new Event('load'));
    }
  }
  setTimeout(giveUpParts, longest);

  navigation.addEventListener('navigate', event => {
    const { url, sameDocument } = event.destination;
    const isCall = url.startsWith('vevev:');
    const isOtherPage = !isCall && !sameDocument && !event.formData;
    isCalling = isCall && !held;
    isLeaving ||= isOtherPage && url.startsWith('http'); // which may take its time
    isPosting ||= !!event.formData; // a call would cut it off, an event send it again
    if (!held || !(isCall || (isOtherPage && held.length)))
      return;
    event.preventDefault();
    isTouched ||= isCall && Date.now() - lastTouch < 600; // some put their calls off for a moment
    if (held.push(url) === 1 || isTouched)
      setTimeout(giveUpParts, isTouched ? start + longest - Date.now() : longest);
    if (isOtherPage) {
      send(); // what the page has called, and then where it goes
      held = []; // it stays where there is no other page
    }
  });
  // A page that calls does not leave.
  window.addEventListener('beforeunload', event => {
    if (isCalling)
      event.stopImmediatePropagation();
    isCalling = false;
  }, true);
  document.addEventListener('load', () => { lastPart = Date.now(); }, true);
  for (const touch of ['pointerdown', 'click'])
    window.addEventListener(touch, () => { lastTouch = Date.now(); }, true);
  window.addEventListener('load', () => setTimeout(send)); // after what the page does then
})();
