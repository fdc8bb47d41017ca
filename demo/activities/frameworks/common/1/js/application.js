// The way to the application: a call is an address that the application catches. Two calls in a moment would
// cancel each other, so each waits for its turn.
const application = {
    nextTurn: 0,

    call(method, ...parameters) {
        const now = Date.now();
        const turn = Math.max(now, this.nextTurn);
        this.nextTurn = turn + 500;
        const message = btoa(JSON.stringify({ method, arguments: parameters }));
        setTimeout(() => { window.location = "vevev:[SWVData]" + message; }, turn - now);
    },
};
