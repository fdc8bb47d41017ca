// Shows the question of questionConfig, with a button for each answer to choose from. A question that comes
// with an answer has been answered before and is only looked at.
window.addEventListener("load", () => {
    const question = questions[questionConfig.locale][questionConfig.guid];
    const buttons = element("div", "choices", "");

    function mark(chosen) {
        for (const button of buttons.children) {
            button.disabled = true;
            if (button.textContent === question.answer) button.classList.add("right");
            else if (button.textContent === chosen) button.classList.add("wrong");
        }
    }

    function choose(answer) {
        mark(answer);
        application.call("submit", [answer], answer === question.answer);
    }

    for (const choice of question.choices)
        buttons.append(element("button", "choice", choice, () => choose(choice)));
    document.body.append(element("h1", "question", question.text), buttons);
    if (questionConfig.answers) mark(questionConfig.answers);
});
