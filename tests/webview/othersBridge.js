// The page's side of the bridge as another author writes it: it calls whenever it has something to say.
var answers = {};
var pageBridge = {
  receive: function (text) {
    var message = JSON.parse(atob(text));
    setTimeout(function () {
      var result = (answers[message.method] || window[message.method]).apply(null, message.arguments);
      if (message.callBack) call(message.callBack, null, result);
    }, 0);
  }
};
function call(method, answer, value) {
  var message = { method: method, arguments: [value] };
  if (answer) {
    message.callBack = '[SWVMethod]' + method;
    answers[message.callBack] = answer;
  }
  window.location.href = 'vevev:[SWVData]' + btoa(JSON.stringify(message));
}
document.addEventListener('DOMContentLoaded', function () { call('___onDomReady'); });
window.addEventListener('load', function () {
  call('___getFilePaths', function () {
    call('___onDeviceReady');
    if (window.deviceReady) window.deviceReady();
  });
});
