import type { Reply } from '../chat/reply';

/** Words between cards belong to the answer. */
export const lesson: Reply = {
  about: 'a lesson as models write them: formulas, raised numbers, HTML tables and answers to choose from, around a chart',
  title: 'Compound interest',
  parts: [
    { step: { kind: 'search', query: 'compound interest formula' }, done: { resultCount: 4 } },
    `## Compound interest

Interest that stays in the account earns interest itself. After $n$ years you have
$$
A_n = P \\cdot \\left(1 + \\frac{r}{100}\\right)^n
$$
where \\(P\\) is what you began with and \\(r\\) the yearly rate. With 1.05<sup>10</sup> &asymp; 1.63, 1,000 &euro; become 1,629 &euro;.

`,
    {
      step: { kind: 'chart' },
      done: { chart: { type: 'line', title: '1,000 € at 5 %', categories: ['0', '5', '10', '15', '20'], series: [{ name: 'Euro', values: [1000, 1276, 1629, 2079, 2653] }] } },
    },
    `
The line bends upwards, as each year begins with more than the one before. The same in numbers:

<table>
<tr><th>Years</th><th>Euro</th></tr>
<tr><td>10</td><td>1,629</td></tr>
<tr><td>20</td><td>2,653</td></tr>
</table>

Now you: how long until the money has **doubled**?
A) 10 years
B) about 14 years
C) 20 years
`,
  ],
};
