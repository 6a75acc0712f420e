/** A picture that needs no network. */
const picture = (width: number, height: number, from: string, to: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">` +
      `<linearGradient id="g" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>` +
      `<rect width="100%" height="100%" fill="url(#g)"/></svg>`,
  )}`;

/**
 * Holds one example of each kind of block, from nested lists and an aligned table to a formula,
 * and a file name of 39 characters for a long chip. Backticks and backslashes are escaped because
 * this is a template literal: \\frac reaches the reader as \frac. The picture links contain no
 * spaces, since encodeURIComponent escapes them; a bare space would end a link target in Markdown.
 */
const everything = `# A week in the mountains

Here is the plan, with **the train times**, *a few ideas* and ~~the old hotel~~. Bring \`map.pdf\` and read the [weather report](https://www.example.com/weather) before you leave; a longer piece of code such as \`const route = await plan({ days: 7, pace: "slow" })\` breaks across lines.

## What to pack

- Boots that have been worn before
- A rain jacket
  - with a hood
  - and dry pockets
    - for the phone
- Food for **two days**

1. Leave at 7:40 from platform 3
2. Change in the valley
   1. Buy water
   2. Fill the bottles
3. Walk the last hour

- [x] Book the hut
- [ ] Tell a friend where you go

### The rules of the house

> Quiet after ten, and the stove stays warm.
>
> - Boots stay outside
> - Blankets go back on the shelf
>
> > Leave more wood than you found.

---

#### Distances

| Day | From | To | Distance | Climb |
|:----|------|----|---------:|:-----:|
| Monday | Station | Lower hut | 8.4 km | 620 m |
| Tuesday | Lower hut | The pass, and back if the snow lies deep | 11.2 km | 940 m |
| Wednesday | Lower hut | Lake | 6 km | 80 m |

The climb takes about this long:

$$
t = \\frac{d}{4} + \\frac{h}{400}
$$

\`\`\`typescript
// Hours for a distance in km and a climb in m.
export function hours(distance: number, climb: number): number {
  const walking = distance / 4;
  return Math.round((walking + climb / 400) * 10) / 10;
}

console.log("Tuesday:", hours(11.2, 940));
\`\`\`

I noted everything in /Users/ana/hikes/plan.md:12 and the costs in \`/Users/ana/hikes/quarterly-costs-of-the-whole-group.xlsx\`.

![The lake](${picture(960, 540, '#7fb2e5', '#2f6b5e')})

![A badge](${picture(160, 160, '#e5a67f', '#b0413e')})

Costs so far: 84 €. Shall I book the seats?
`;

/**
 * Mixes writing directions within a line and has Chinese sentences without spaces to break at. The
 * emoji test where a streamed text is cut: the family is four emoji and three joiners, 11 units of
 * string length, so a plain count can end inside it.
 */
const scripts = `## مرحبًا بالعالم

هذه فقرة باللغة العربية فيها **كلمات مهمة** و\`code\` ورابط إلى [الموقع](https://example.com/ar) ورقم 42.

- البند الأول
- البند الثاني
  1. تفصيل
  2. تفصيل آخر

> اقتباس قصير من كتاب قديم.

## עברית

זו פסקה בעברית עם English באמצע המשפט, ואחריה סימן קריאה!

## 中文

这是一段中文文字，里面有**重点**和\`代码\`。中文没有空格，所以整句话一起出现，也要在行尾正确换行。

1. 第一项
2. 第二项

| 名称 | 价格 |
|------|-----:|
| 苹果 | 3 元 |
| 一整箱橙子 | 48 元 |

## 日本語と한국어

日本語の文章です。한국어 문장도 있습니다.

## Emoji

Weather 🌦️, a family 👨‍👩‍👧‍👦, a flag 🇳🇴, a skin tone 👍🏽 and a heart ❤️ in one line 🎉
`;

/**
 * In the diff, unchanged lines begin with a space and added ones with a plus, so trimming or
 * reindenting these lines changes what they mean.
 */
const review = `The loop reads past the end when the list is empty:

\`\`\`go
func last(items []string) string {
	return items[len(items)-1] // panics on an empty list
}
\`\`\`

This mends it:

\`\`\`diff
 func last(items []string) string {
+	if len(items) == 0 {
+		return ""
+	}
 	return items[len(items)-1]
 }
\`\`\`
`;

/**
 * The keys serve as labels in prose-page.tsx, in this order, and 'Review text' also switches on
 * codeAnswer there. Each copy in the long reply ends with a line break, so joining with one more
 * leaves a blank line before the next heading.
 */
export const SAMPLES = {
  Everything: everything,
  'Many scripts': scripts,
  'Long reply': Array.from({ length: 17 }, () => everything).join('\n'),
  'Review text': review,
} as const;
