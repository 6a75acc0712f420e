import { expect, it } from 'vitest';

import { stencilOf } from './stencil';

it.each([
  ['<svg fill="none"><path FILL="#f00" fill-rule="evenodd"/></svg>', '<svg fill="none"><path FILL="currentColor" fill-rule="evenodd"/></svg>'],
  ['<svg fill="none" style="fill: #fff; stroke:red"/>', '<svg fill="none" style="fill:currentColor; stroke:currentColor"/>'],
  ['<svg fill="red"><stop offset=".25%"/><stop offset="1.25%"/></svg>', '<svg fill="currentColor"><stop offset="0.25%"/><stop offset="1.25%"/></svg>'],
  ['<svg viewBox="0 0 1 1"><path stroke="currentColor"/></svg>', '<svg fill="currentColor" viewBox="0 0 1 1"><path stroke="currentColor"/></svg>'],
  // A style sheet, and shapes that only take up room.
  [
    '<svg fill="none"><style>.a{fill:#fff}.b{stroke: none}</style><path class="a" fill="transparent" style="fill: transparent"/></svg>',
    '<svg fill="none"><style>.a{fill:currentColor}.b{stroke: none}</style><path class="a" fill="transparent" style="fill: transparent"/></svg>',
  ],
])('%s', (svg, stencil) => expect(stencilOf(svg)).toBe(stencil));
