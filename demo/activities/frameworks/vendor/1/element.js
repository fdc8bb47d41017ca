// Makes an element with a class, a text and what happens on a press.
function element(name, className, text, onPress) {
    const made = document.createElement(name);
    made.className = className;
    made.textContent = text;
    if (onPress) made.addEventListener("click", onPress);
    return made;
}
