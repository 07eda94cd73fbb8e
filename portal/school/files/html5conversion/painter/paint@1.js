/**
 * Draws a board of buttons on which each click paints a square and its mirror image.
 */
const [COLUMNS, ROWS] = [8, 6];

const squares = Array.from({ length: COLUMNS * ROWS }, (_, at) => {
  const square = document.createElement("button");
  const column = at % COLUMNS;
  square.ariaLabel = `Row ${Math.floor(at / COLUMNS) + 1}, square ${column + 1}`;
  square.onclick = () => {
    // Square 10 is column 2 of the row that starts at 8, so its twin is 8 + 7 − 2 = 13.
    const twin = squares[at - column + COLUMNS - 1 - column];
    // Both take the opposite of the clicked square's state; a fresh square counts as unpainted.
    paint([square, twin], square.ariaPressed !== "true");
  };
  return square;
});

function paint(some, isPainted) {
  for (const square of some) square.ariaPressed = String(isPainted);
}

document.querySelector("#board").append(...squares);
document.querySelector("#clear").onclick = () => paint(squares, false);
