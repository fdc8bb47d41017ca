// Runs in every page of a student before the page's own scripts. Where a part of the page never comes, nor would
// the events with which pages start. A script that is under way gets more time: it may be all of the page.
(function () {
  'use strict';
  const longest = 15000; // since anything has come
  const longestForScripts = 60000;
  let lastPart = performance.now();
  let isStarted = false;

  const hasCome = script => !script.src || performance.getEntriesByName(script.src).length > 0;
  document.addEventListener('load', () => { lastPart = performance.now(); }, true);
  const watch = setInterval(() => {
    const { domContentLoadedEventStart: isRead, loadEventStart: isLoaded } = performance.timing;
    const isMade = isRead && [...document.scripts].every(hasCome);
    if (!isLoaded && performance.now() - lastPart < (isMade ? longest : longestForScripts))
      return;
    clearInterval(watch);
    isStarted = true;
    if (!isRead)
      document.dispatchEvent(new Event('DOMContentLoaded', { bubbles: true }));
    if (!isLoaded)
      window.dispatchEvent(new Event('load'));
  }, 1000);
  // It starts once, also when the part comes after all.
  for (const type of ['DOMContentLoaded', 'load'])
    window.addEventListener(type, event => {
      if (isStarted && event.isTrusted)
        event.stopImmediatePropagation();
    }, true);
})();
