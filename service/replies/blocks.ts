/*
 * Holds replies whose text contains fenced `ui` blocks, written as tags or as an indented outline.
 * `block` wraps a source in its fence, and the replies place the results between sentences.
 * Controls inside a block share named values: a slider or choice sets a name, and expressions in
 * braces read it. Most blocks go out whole, while `slowly` cuts one into single words to show it
 * while it is unfinished.
 */
import type { Part, Reply } from '../chat/reply';

/**
 * Trimming lets the sources start and end with a line break without leaving empty lines inside the
 * fence. The blank line after the fence keeps the text that follows out of the block.
 */
const block = (source: string) => `\`\`\`ui\n${source.trim()}\n\`\`\`\n\n`;

/** A slider that a number, a bar and a chart follow. */
const SAVINGS = block(`
<card title="Savings" subtitle="What you put aside each month" icon="savings">
  <slider name="monthly" label="Each month" min="50" max="500" step="50" value="200" unit="€"/>
  <row>
    <stat label="After a year" value="{money(monthly * 12, 'EUR')}" change="+{money(monthly * 12 * 0.03, 'EUR')}"/>
    <stat label="After ten" value="{money(monthly * 120, 'EUR')}"/>
  </row>
  <progress label="Of a new roof" value="{monthly * 12}" max="6000"/>
  <chart type="bar" title="The first three years" labels="Year 1,Year 2,Year 3" values="{monthly * 12},{monthly * 24},{monthly * 36}"/>
</card>`);

/** A list that follows a choice. */
const TRAINS = block(`
choice name=leaves label="When do you leave?" options="Any time|Morning|Evening" value="Any time"
list ordered
  item title="07:12 to Porto" subtitle="2 h 50 min" value="€24" if={leaves != "Evening"} icon=train
  item title="09:39 to Porto" subtitle="2 h 58 min" value="€31" if={leaves != "Evening"} icon=train
  item title="18:30 to Porto" subtitle="2 h 50 min" value="€28" if={leaves != "Morning"} icon=train
  item title="20:09 to Porto" subtitle="3 h 10 min" value="€19" if={leaves != "Morning"} icon=train
text Leaving: **{leaves}**
`);

/** A form whose button sends what was entered. */
const BOOKING = block(`
<card title="Book a table">
  <input name="guest" label="Name" placeholder="Who is coming?"/>
  <input name="people" label="People" type="number" value="2"/>
  <toggle name="outside" label="Outside"/>
  <button icon="send" send="Book a table for {people} in the name of {guest}{outside ? ', outside' : ''}.">Ask for the table</button>
</card>`);

/**
 * Some parts here depend on each other by name. The text below the checklist reads `packed`, the
 * checklist's name, and the last column reads and sets `cups`, which the `var` starts at 1. It
 * first says "1 coffee a day"; one press makes `cups` 2 and the wording "2 coffees a day".
 * Renaming one side means renaming the other.
 */
const TAGS = block(`
<h1>A weekend in Porto</h1>
<caption>With every part that a block can have</caption>
<p>Two days are enough for the <b>old town</b>, the <i>river</i> and a glass of <a href="https://en.wikipedia.org/wiki/Port_wine">port</a>. Water is H<sub>2</sub>O, <mark>wine is not</mark> <badge tone="green">new</badge>.</p>
<callout tone="warning" title="Steep streets">Take shoes that hold.</callout>
<quote by="A taxi driver">Up is up, and down is up, too.</quote>
<row><badge tone="blue">Sunny</badge><spacer/><badge solid>22 °C</badge></row>
<grid cols="2">
  <stat label="Distance" value="12 km" change="-3%"/>
  <stat label="Steps" value="17500"/>
</grid>
<divider/>
<tabs name="day">
  <tab title="Saturday"><steps><step title="Ribeira" time="10:00" status="done">Along the river.</step><step title="Lello" time="12:00" status="current">Books and stairs.</step><step title="Sunset" time="20:15">From the bridge.</step></steps></tab>
  <tab title="Sunday"><text>Nothing at all.</text></tab>
</tabs>
<details title="What to eat"><list><item title="Francesinha" value="€12"/><item title="Pastel de nata" value="€1.40"/></list></details>
<carousel><card title="Clérigos"><text>76 metres high.</text></card><card title="Foz"><text>Where the river ends.</text></card><card title="Gaia"><text>Across the bridge.</text></card></carousel>
<table><tr><th>Ticket</th><th>Price</th></tr><tr><td>Day</td><td>€7</td></tr><tr><td>Three days</td><td>€15</td></tr></table>
<image src="https://upload.wikimedia.org/porto.jpg" alt="The bridge" caption="The bridge in the evening"/>
<rating value="4.5" label="212 visitors"/>
<icon name="map" tone="blue"/>
<checklist name="packed" title="Packing"><check checked>Passport</check><check>Umbrella</check></checklist>
<text>{packed} of 2 packed.</text>
<quiz question="What is Porto’s river called?" options="Tejo|Douro|Minho" answer="Douro" explain="It comes from Spain, where it is the Duero."/>
<var name="cups" value="1"/>
<col align="center"><text>{cups} coffee{cups == 1 ? '' : 's'} a day</text><button set="cups = cups + 1">One more</button></col>`);

/**
 * Indentation carries the nesting here, so shifting a line moves it to another parent. `block`
 * trims only the ends of the whole source, which leaves the indentation of the inner lines alone.
 * Values with spaces need quotes, as in `title="Good to know"`, while `title=First` does without.
 * The button sets `volume`, the name of the slider above it. The quiz gives its answer as a
 * number, where the one in tags names the option's text.
 */
const OUTLINE = block(`
heading size=lg The same as an outline
text tone=muted Each part on a line of its own, and <b>bold words</b> in between.
callout tone=info title="Good to know" Indented lines belong to the line above.
row
  badge tone=purple Short
  spacer
  badge solid Clear
grid cols=2
  stat label=Lines value=40
  stat label=Brackets value=0 change="-100%"
card title="A card"
  text With words in it,
    on two lines.
  progress label=Done value=3 max=5
  rating value=4
  slider name=volume label=Volume min=0 max=10 value=4
  toggle label="Loud" checked
  button set="volume = 10" Turn it up
tabs
  tab title=First
    quote by=Someone The first pane.
  tab title=Second
    text The second pane.
details title=More
  steps
    step title=Begin status=done
    step title="Go on"
checklist
  check checked Read this
  check Try it
table
  tr
    th Form
    th Closing tags
  tr
    td Tags
    td Yes
  tr
    td Outline
    td No
quiz question="Which form is shorter?" options="Tags|Outline" answer=2
`);

/** Word by word, as a busy model writes. */
const slowly = (source: string): Part[] => (source.match(/\s*\S+/g) ?? []).map((burst) => ({ burst, after: 250 }));

/**
 * Carries its own fence and ends right at the closing one. `slowly` keeps the whitespace in front
 * of each word but drops any at the very end, so with this ending the joined bursts give exactly
 * this text again. The first bursts are the fence, then a line break with `<card`, then `
 * title="Written`. Tags, bold marks and expressions get cut as well: `{speed * 2}` arrives in
 * three bursts.
 */
const SLOW = `\`\`\`ui
<card title="Written slowly" icon="clock">
  <text>These words come **one by one**, and nothing half-written shows: no <b>tag</b>, no [link](https://example.com).</text>
  <slider name="speed" label="Speed" min="1" max="5" value="2"/>
  <list><item title="First" subtitle="at speed {speed}"/><item title="Second"/><item title="Third"/></list>
  <text>Twice the speed is {speed * 2}.</text>
</card>
\`\`\``;

/**
 * The first five parts each bring a sentence and a complete block in one string. The sixth ends
 * with a blank line, so that the fence in the first burst of `SLOW` starts on a line of its own.
 */
export const blocks: Reply = {
  about: 'Blocks to work with: sliders, lists, forms, every tag in both ways of writing, and one that comes slowly',
  title: 'Things to try',
  parts: [
    `Move the slider: all that is below it follows.\n\n${SAVINGS}`,
    `A list that follows a choice:\n\n${TRAINS}`,
    `A form, whose button sends what you entered:\n\n${BOOKING}`,
    `Every tag there is:\n\n${TAGS}`,
    `And as an outline:\n\n${OUTLINE}`,
    'The last one takes its time.\n\n',
    ...slowly(SLOW),
  ],
};

/** A message that is answered with what was set in the thread's blocks before it came. */
export const ASKS_WHAT_IS_SET = 'What have I set?';

/**
 * The button's message is filled in from the constant, so what it sends cannot drift from what the
 * constant says. The slider starts at 2, so the first press sets `cups` to 3 and sends the
 * question along with it.
 */
export const values: Reply = {
  about: 'A block to set, and a button that sets and sends at once',
  title: 'Cups of coffee',
  parts: [
    block(`
<slider name="cups" label="Cups" min="0" max="10" value="2"/>
<button set="cups = cups + 1" send="${ASKS_WHAT_IS_SET}">One more</button>`),
  ],
};

/** Every third part follows the slider. */
const PARTS = Array.from({ length: 57 }, (_, index) =>
  index % 3 === 0 ? `<stat label="Part ${index}" value="{n * ${index}}"/>` : `<text>Part ${index}, **as it stands**.</text>`,
);

/**
 * The slider, the progress bar and the chart join the 57 entries of `PARTS` to make 60. Of those
 * 57, 19 are stats that compute with `n` and 38 are texts that stay as they are. At the starting
 * value of 500, part 3 shows 1500 and part 54 shows 27000; part 0 multiplies by zero and stays at
 * 0.
 */
export const manyBlocks: Reply = {
  about: 'A block of 60 parts, of which a slider moves many',
  parts: [
    block(`<slider name="n" label="All at once" min="0" max="1000" value="500"/>
<progress label="So far" value="{n}" max="1000"/>
<chart title="Both" labels="Once,Twice" values="{n},{n * 2}"/>
${PARTS.join('\n')}`),
  ],
};
