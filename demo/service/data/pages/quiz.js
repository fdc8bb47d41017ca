// Asks additions, each with three choices. What becomes of the answers is the page's.
function quiz(questions, onAnswer, onEnd) {
  const question = document.getElementById('question');
  const choices = document.getElementById('choices');
  let index = 0;

  function ask() {
    choices.replaceChildren();
    if (index === questions.length) {
      onEnd();
      return;
    }
    const [a, b] = questions[index];
    question.textContent = `${a} + ${b} = ?`;
    // The right one takes turns among the places.
    [0, 1, 2].map(place => a + b + place - index % 3).forEach(choice => {
      const button = document.createElement('button');
      button.textContent = choice;
      button.onclick = () => {
        ++index;
        onAnswer(choice === a + b);
        ask();
      };
      choices.append(button);
    });
  }
  ask();
}
