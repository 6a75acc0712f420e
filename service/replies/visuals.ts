/*
 * A reply with four small pages between its texts, each handed to writesPage as source code in a
 * string. The first is a React component and says so with its runtime; the others are plain HTML
 * with their own styles and scripts. Together they cover a page that redraws, one that changes its
 * height, one that leaves for another address and one with a picture that does not load.
 */
import { writesPage } from '../chat/making';
import type { Reply } from '../chat/reply';

/**
 * The source sits in a template literal, so a backtick or a dollar sign before a brace would have
 * to be escaped; the braces of the JSX are left alone. Each press of the button adds a berth and
 * multiplies the sails: July's 58 become 116 with two berths. The rows are copied for this, so
 * MONTHS keeps its numbers and the count does not build on itself.
 */
const HARBOUR = `import { useState } from 'react';
import { Bar, BarChart, CartesianGrid, Legend, ResponsiveContainer, Tooltip, XAxis, YAxis } from 'recharts';

type Month = { month: string; ferries: number; sails: number };

const MONTHS: Month[] = [
  { month: 'May', ferries: 42, sails: 18 },
  { month: 'Jun', ferries: 51, sails: 37 },
  { month: 'Jul', ferries: 63, sails: 58 },
  { month: 'Aug', ferries: 61, sails: 64 },
  { month: 'Sep', ferries: 48, sails: 29 },
];

export default function Harbour() {
  const [berths, setBerths] = useState(1);
  return (
    <section className="flex flex-col gap-3 p-4">
      <h2 className="text-base font-semibold">Boats in the harbour</h2>
      <div className="h-52">
        <ResponsiveContainer width="100%" height="100%">
          <BarChart data={MONTHS.map((row) => ({ ...row, sails: row.sails * berths }))}>
            <CartesianGrid vertical={false} />
            <XAxis dataKey="month" />
            <YAxis width={32} />
            <Tooltip />
            <Legend />
            <Bar dataKey="ferries" name="Ferries" fill="var(--series-1)" radius={4} />
            <Bar dataKey="sails" name="Sails" fill="var(--series-2)" radius={4} />
          </BarChart>
        </ResponsiveContainer>
      </div>
      <button
        className="self-start rounded-full bg-series-1 px-4 py-2 text-sm font-medium text-white dark:bg-series-7"
        onClick={() => setBerths(berths + 1)}
      >
        Berths for sails: {berths}
      </button>
    </section>
  );
}
`;

/**
 * The script opens the element right after a button, so each answer must directly follow its
 * question. The heights are fixed at 0 and 200px because a transition needs two lengths to move
 * between. Several answers can be open at once, which makes the page grow by 200px for each.
 */
const QUESTIONS = `<style>
  .answer { height: 0; overflow: hidden; transition: height 300ms linear; }
  .answer.open { height: 200px; }
  button { width: 100%; border: 0; padding: 12px 0; background: none; color: inherit; font: inherit; font-weight: 500; text-align: left; }
  section + section { border-top: 1px solid var(--korvu-border); }
</style>
<section><button>May I moor overnight?</button><div class="answer">Yes, at the outer pier, for three nights at most.</div></section>
<section><button>Where is fresh water?</button><div class="answer">At the red post beside the crane. Bring your own hose.</div></section>
<section><button>Who opens the bridge?</button><div class="answer">The bridge keeper, on the hour. Call on channel 12.</div></section>
<script>
  for (const button of document.querySelectorAll('button')) {
    button.onclick = () => button.nextElementSibling.classList.toggle('open');
  }
</script>
`;

/**
 * Waits a second before it goes elsewhere, so the heading and the sentence can be seen first.
 */
const TIDES = `<h3>Tide table</h3>
<p>The full table is on another page.</p>
<script>setTimeout(() => { location.href = 'https://example.com/tides'; }, 1000);</script>
`;

// In a browser the address is the local service's, which never answers it.
const WEBCAM = `<h3>The pier right now</h3>
<img src="/api/storage/never" alt="The pier" width="100%" height="120">
<p>The camera is slow today.</p>
`;

/**
 * Each text introduces the page after it, so keep the pairs together when you reorder them. The
 * picture of the last page has a set height of 120, which holds its place while nothing arrives.
 */
export const visuals: Reply = {
  about: 'four visuals: a chart with a button, an accordion, a page that goes elsewhere, and one whose picture never comes',
  title: 'The harbour',
  parts: [
    'How full the harbour was:\n\n',
    writesPage({ title: 'Boats in the harbour', content: HARBOUR, runtime: 'react' }),
    'What people ask at the harbour office:\n\n',
    writesPage({ title: 'Questions', content: QUESTIONS }),
    'The tides, which this page wants to look up elsewhere:\n\n',
    writesPage({ title: 'Tides', content: TIDES, takes: 1500 }),
    'And the camera on the pier:\n\n',
    writesPage({ title: 'Webcam', content: WEBCAM, takes: 1500 }),
    'Have a good trip!',
  ],
};
