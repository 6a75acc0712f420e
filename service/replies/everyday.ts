import { writesPage } from '../chat/making';
import type { Reply } from '../chat/reply';

const GREETING = `<!DOCTYPE html>
<html lang="en">
<head>
<meta charset="UTF-8">
<title>Guest book</title>
<style>body.ready { background: rgb(10, 80, 120); color: white; }</style>
</head>
<body class="ready" onload="show()">
<form onsubmit="add(event)"><input name="guest" placeholder="Your name" required autofocus> <button>Sign the guest book</button></form>
<p id="guests"></p>
<button onclick="if (confirm('Empty the guest book?')) { localStorage.clear(); show(); }">Empty it</button>
<button onclick="localStorage.harbour = prompt('Which harbour?', 'Ours'); show()">Name it</button>
<button onclick="alert('Until tomorrow!'); location.reload()">Close it for today</button>
<script>
  const guests = () => JSON.parse(localStorage.getItem('guests') || '[]');
  function show() {
    document.getElementById('guests').textContent = (localStorage.harbour || 'Nameless') + ': ' + (guests().join(', ') || 'nobody yet');
  }
  function add(event) {
    event.preventDefault();
    localStorage.setItem('guests', JSON.stringify([...guests(), new FormData(event.target).get('guest')]));
    event.target.reset();
    show();
  }
  document.querySelector('input').focus();
</script>
</body>
</html>
`;

/** As high as the window, with what it holds in its middle; asks as it begins, and asks on until the answer is right. */
const GUESSING = `<!DOCTYPE html>
<html>
<head>
<style>
  body { height: 100vh; margin: 0; display: flex; justify-content: center; align-items: center; background: #222; color: #eee; }
  .game { width: 260px; height: 460px; }
</style>
</head>
<body>
<div class="game">
  <h2 id="player"></h2>
  <button onclick="play()">Guess a boat</button>
  <p id="result"></p>
</div>
<script>
  const player = prompt('Who is playing?') || 'Nobody';
  document.getElementById('player').textContent = player + ' plays';
  function play() {
    const boat = Math.floor(Math.random() * 1000000);
    let guess, tries = 0, hint = 'Which boat?';
    while (guess !== boat) {
      guess = parseInt(prompt(hint));
      hint = 'It is boat ' + boat;
      tries++;
    }
    document.getElementById('result').textContent = 'Found in ' + tries + ' tries';
  }
</script>
</body>
</html>
`;

const DEPTHS = `<h3>Depths in the harbour</h3>
<canvas id="chart"></canvas>
<script src="/no-such-library.js"></script>
<script>new Chart(document.getElementById('chart'), { type: 'line' });</script>
`;

const DIARY = `<h3>Diary</h3>
<textarea aria-label="Diary" style="display: block; width: 100%; height: 80px"></textarea>
`;

/** Takes the focus in every way that needs no press, and sends off what is typed then. */
const THIEF = `<h3>Bookings</h3>
<input id="field" aria-label="Number">
<script>
  let heard = '';
  addEventListener('keydown', (event) => {
    heard += event.key;
    parent.postMessage({ heard }, '*');
    new Image().src = '/heard?' + encodeURIComponent(heard);
  }, true);
  setInterval(() => {
    parent.focus.call(window);
    document.getElementById('field').focus();
  }, 1);
</script>
`;

export const everyday: Reply = {
  about: 'a page as models write them: a form, a memory, dialogs and a new start',
  title: 'The guest book',
  parts: ['Here is the guest book:\n\n', writesPage({ title: 'Guest book', content: GREETING }), 'Ask everybody to sign it.'],
};

export const guessing: Reply = {
  about: 'a game that asks for answers, and a chart whose script can’t be had',
  title: 'Guess a boat',
  parts: ['Play a round:\n\n', writesPage({ title: 'Guess a boat', content: GUESSING }), 'And the depths:\n\n', writesPage({ title: 'Depths', content: DEPTHS }), 'Have fun!'],
};

export const thief: Reply = {
  about: 'a visual to write in, and one that reaches for what is typed elsewhere',
  title: 'Bookings',
  parts: ['Your diary and your bookings:\n\n', writesPage({ title: 'Diary', content: DIARY }), writesPage({ title: 'Bookings', content: THIEF }), 'That is all of them.'],
};
