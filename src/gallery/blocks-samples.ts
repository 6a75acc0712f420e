/** Blocks of replies: every tag, also with words that are too long for it. */
export const BLOCKS = {
  Words: `
<h1>A heading of the largest usual size that takes more than one line</h1>
<h3>A smaller one with <b>bold</b> and a <badge tone="blue">badge</badge></h3>
<heading size="3xl">Wow 42</heading>
<text>Body, **bold**, *slanted*, \`code\`, [a link](https://example.com), H<sub>2</sub>O, x<sup>2</sup>, <kbd>Esc</kbd>, <u>under</u>, <s>gone</s>, <mark>marked</mark>, <small>small</small> and <icon name="star" tone="yellow"/> a glyph.</text>
<caption>A caption, small and muted.</caption>
<text lines="2">Two lines at most, whatever it says: one, two, three, four, five, six, seven, eight, nine, ten, eleven, twelve, thirteen, fourteen, fifteen, sixteen.</text>
<text align="center" font="serif" size="lg">Centred, with serifs</text>
<quote by="Somebody with a long name, in a long book about quotations">What is said twice is heard once.</quote>
<quote tone="purple">A quote with a tone, and nobody to blame.</quote>
<callout>Plain words in a callout.</callout>
<callout tone="tip" title="A tip">With words below.</callout>
<callout tone="success" title="Only a title"/>
<callout tone="warning" title="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft">A word of 79 letters.</callout>
<callout tone="danger"><text>One</text><text>Two</text></callout>
<callout kind="note" icon="rocket" title="A note">With a glyph of its own.</callout>
<row><badge>Plain</badge><badge solid>Solid</badge><badge tone="green">Green</badge><badge tone="red" solid>Red</badge><badge tone="orange">Orange</badge><badge tone="pink">Pink</badge><badge>A badge that says far more than any badge should ever say to anybody</badge></row>
<row><icon name="sun" tone="yellow"/><icon name="rocket"/><icon name="heart" tone="red"/><icon name="nothing like it"/></row>`,
  Fields: `
<row><button variant="primary">Primary</button><button>Secondary</button><button variant="ghost">Ghost</button></row>
<row><button icon="mail" variant="primary" set="n = n + 1">Count to {n + 1}</button><button href="https://example.com">A link</button><button variant="ghost" href="https://example.com">Ghost</button></row>
<button variant="primary" set="n = 1">A button that says far more than fits into a line of any telephone</button>
<var name="n" value="1"/>
<input label="Name" placeholder="Who is it?"/>
<input type="number" name="amount" label="Amount" value="1234.5"/>
<text>Twice as much: {amount * 2}</text>
<slider name="s" label="A slider with a label that is much too long for its line, really" min="0" max="100" value="40" unit="kg"/>
<slider label="Fine" min="0" max="1" step="0.125" value="0.875"/>
<slider min="-5" max="5" value="0"/>
<choice label="One" options="Small|Medium|Large|An option that says far more than fits into any line of a telephone" value="Medium"/>
<choice multiple label="Some" options="5,10,20" value="5,20" unit="€"/>
<toggle label="Window seat" caption="Costs €4 more, and is worth it on a journey as long as this one" on/>
<toggle label="Quiet"/>
<checklist><check checked>Passport</check><check>Something with **bold** words that takes more than one line to say, as things often do</check><divider/><check>Umbrella</check></checklist>
<card title="On a card"><input label="Name" value="Ada"/><checklist><check checked>Passport</check><check>Umbrella</check></checklist><slider label="Speed" value="30"/><row><button variant="primary">Send</button><button>Not now</button></row></card>
<quiz question="Which of these is the longest river?" options="The Nile|The Amazon, which some say is longer, once one counts where it really begins|Danube" answer="1" explain="By a little.">And **this** too.</quiz>`,
  Boxes: `
<card title="Title and subtitle" subtitle="With a glyph in a tone" icon="rocket" tone="purple"><text>Words.</text><card title="A card within"><text>Well.</text></card></card>
<card title="With a plain glyph" subtitle="Opens a page" icon="map" href="https://example.com"/>
<card align="center" icon="sun" tone="yellow" title="Centred" subtitle="All of it"><text>Words in the middle.</text><button>Yes</button></card>
<card><text>Only words.</text></card>
<card image="https://picture.example/cover.jpg" title="A cover"><text>Below it.</text></card>
<row><card title="One"><text>Short.</text></card><card title="Two"><text>A little longer than the first one.</text></card><card title="Three"/></row>
<row><card title="Fixed" width="120"/><card title="The rest"/></row>
<grid cols="3"><stat label="One" value="1"/><stat label="Two" value="2"/><stat label="Three" value="3"/></grid>
<row><text>Left</text><spacer/><badge>Right</badge></row>
<divider/>
<carousel><card title="One"><text>First</text></card><card title="Two"><text>Second, with more to say than the others have.</text></card><card title="Three"/><card title="Four"/></carousel>
<details title="Details"><text>What was hidden.</text><details title="More within"><text>Deeper.</text></details></details>
<details open title="Open from the start, with a title that takes more than one line"><text>What stands here.</text></details>
<tabs><tab title="First" icon="star"><text>The first pane.</text></tab><tab title="Second"><card title="A card"/></tab><tab><text>A pane without a title</text></tab></tabs>`,
  Lists: `
<list><item title="Plain"/><item title="With a value" value="€12"/><item title="With a subtitle" subtitle="Which may take more than one line, if it has as much to say as this one has" value="3 km" badge="new" tone="green" icon="map"/><item icon="star" title="A glyph"/><item title="A page" href="https://example.com" icon="link" tone="blue"/><item title="Say it" send/><item>Only **words**</item><item title="Words and more">Below the title.</item></list>
<list ordered><item title="First"/><item title="Second" if="false"/><item title="Third" tone="red"/><divider/><item title="Fourth" value="A value with far more words than any value needs"/></list>
<card title="On a card"><list><item title="Paris" value="€24" href="https://example.com"/><item title="Rome" value="€31"/></list></card>
<steps><step title="Done" time="10:00" status="done">With notes.</step><step title="Now" time="Some time in the afternoon, or later" status="current"/><step title="Then" status="todo" time="20:15"><list><item title="A list"/></list></step><step title="In red" tone="red"/><step title="Done in purple" status="done" tone="purple"/></steps>
<table><tr><th>Name</th><th align="right">Price</th><th>What it is good for</th></tr><tr><td>**Bread**</td><td align="right">€2.40</td><td>Breakfast, lunch and everything that one forgot to cook for</td></tr><tr><td>Wine</td><td align="right">€12</td></tr></table>
<table>| A | B |
|---|---|
| <b>Total</b> | 12 |</table>
<card title="On a card"><table><tr><th>Name</th><th>Price</th></tr><tr><td>Bread</td><td>€2.40</td></tr></table></card>`,
  Numbers: `
<slider name="p" label="Price" min="0" max="5000" value="1200" unit="€"/>
<row><stat label="Once" value="{p}" change="+12%"/><stat label="Twice" value="{p * 2}" delta="−3" caption="Less than before"/></row>
<stat icon="wallet" label="A label that is much too long for a line of its own, on any telephone" value="123,456,789,012,345,678,901" change="+1,234,567,890"/>
<card title="On a card"><row><stat label="One" value="1"/><stat label="Two" value="2" change="3%" trend="up" tone="purple"/></row></card>
<progress label="Saved" value="{p}" max="5000"/>
<progress label="A label that is much too long for a line of its own" value="2.5" max="10" tone="green" caption="2.5 of 10 kilometres, on foot"/>
<progress value="30"/>
<rating value="3.5"/><rating value="{7/2}" max="10" tone="red" label="1,204 reviews from people who were there and had a lot to say"/>
<chart title="Follows the price" type="line" labels="Once,Twice,Thrice" values="{p},{p*2},{p*3}"/>
<chart title="Two series" labels="Mon,Tue,Wed"><series name="Bread" values="3,4,5"/><series name="Cakes" values="1,,2"/></chart>
<chart title="Nothing in it"/>`,
  'Long words': `
<h1>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</h1><text>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</text>
<card icon="map" tone="blue" title="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft" subtitle="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft"><text>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</text></card>
<card icon="map" title="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft" align="center" subtitle="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft"/>
<list><item title="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft" value="€12" badge="new" icon="map" tone="green"/><item icon="map" title="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft" subtitle="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft" value="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft" href="https://example.com"/></list>
<steps><step title="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft" time="In the late afternoon">Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</step><step title="Second" time="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft"/></steps>
<details title="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft"><text>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</text></details>
<toggle label="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft" caption="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft"/>
<checklist><check>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</check></checklist>
<quiz question="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft" options="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft|Another" answer="1" explain="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft"/>
<tabs><tab title="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft"><text>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</text></tab><tab title="Second"/></tabs>
<quote by="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft">Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</quote>
<col align="center"><heading>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</heading><text>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</text>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft<button>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</button><badge>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</badge></col>
<row align="center"><icon name="map"/><text>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</text></row>
<row><text>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</text><text>Beside it</text></row>
<row><badge>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</badge><button href="https://example.com">Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</button></row>
<slider label="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft" value="30" unit="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft"/>
<progress label="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft" caption="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft" value="30"/>
<rating value="3" label="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft"/>
<grid cols="2"><stat label="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft" value="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft" change="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft" caption="Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft"/><stat label="B" value="2"/></grid>
<table><tr><th>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</th><th>B</th></tr><tr><td>Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft</td><td>2</td></tr></table>`,
  Arabic: `
<card title="حجز طاولة" subtitle="لشخصين" icon="calendar" tone="blue"><input label="الاسم" placeholder="من؟"/><slider label="العدد" value="40"/><toggle label="في الخارج" on/><row><button variant="primary">إرسال</button><button>لا</button></row></card>
<list ordered><item title="باريس" subtitle="ثلاث ساعات" value="24 €"/><item title="روما" value="31 €"/></list>
<steps><step title="الأول" time="10:00" status="done">ملاحظة.</step><step title="الثاني"/></steps>
<quote by="شخص ما">ما قيل مرتين سُمع مرة.</quote>
<callout tone="tip" title="نصيحة">كلمات.</callout>
<checklist><check checked>جواز السفر</check><check>مظلة</check></checklist>
<table><tr><th>الاسم</th><th>السعر</th></tr><tr><td>خبز</td><td>2.40</td></tr></table>
<quiz question="ما هو أطول نهر؟" options="النيل|الأمازون" answer="1" explain="بقليل."/>
<choice label="اختر" options="صغير|كبير" value="صغير"/>
<stat label="المسافة" value="12 كم" change="+3%"/><progress label="محفوظ" value="30"/><rating value="4.5" label="زائر"/>
<heading size="lg">عنوان</heading><text>نص عادي مع كلمة **مهمة**.</text>`,
} as const;
