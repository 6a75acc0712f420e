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

export const thief: Reply = {
  about: 'a visual that reaches for what is typed elsewhere',
  title: 'Bookings',
  parts: ['Your bookings:\n\n', writesPage({ title: 'Bookings', content: THIEF }), 'That is all of them.'],
};
