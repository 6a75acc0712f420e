// `node scripts/draw-icons.mjs`: draws the app's icons and splash pictures, and the mark in the page's HTML shell, from
// the mark's petals. Run it after a change to them and commit what it writes.
import fs from 'node:fs';
import path from 'node:path';

import { chromium } from 'playwright-core';
import { require as load } from 'tsx/cjs/api';

import { needBrowser, root } from './lib/need.mjs';

const { PETALS, VIEW_BOX_WIDTH, VIEW_BOX_HEIGHT } = load('../src/controls/petals.ts', import.meta.url);
const { SPLASH_INK, SPLASH_MARK } = load('../src/app-state/splash-look.ts', import.meta.url);

const mark = PETALS.map((petal) => `<path d="${petal}"/>`).join('');

/** A ground runs from top to bottom, an ink from the mark's middle to its tips. */
const grounds = { light: ['#f7f7f6', '#e2e1df'], dark: ['#262626', '#0e0e0e'], black: ['#000000', '#000000'] };
const inks = { dark: ['#000000', '#2b2b2b'], light: ['#d4d4d4', '#ffffff'], white: ['#ffffff', '#ffffff'] };

const stops = (colors) => colors.map((color, place) => `<stop offset="${place}" stop-color="${color}"/>`).join('');

/** A square picture of the mark, which takes up `share` of its width. */
function icon({ side = 1024, ground, ink, share, corner = 0 }) {
  const scale = (side * share) / VIEW_BOX_WIDTH;
  const [left, top] = [VIEW_BOX_WIDTH, VIEW_BOX_HEIGHT].map((length) => (side - length * scale) / 2);
  return {
    side,
    svg: `<defs>
        ${ground ? `<linearGradient id="ground" x2="0" y2="1">${stops(ground)}</linearGradient>` : ''}
        ${ink ? `<radialGradient id="ink" gradientUnits="userSpaceOnUse" cx="${VIEW_BOX_WIDTH / 2}" cy="${VIEW_BOX_HEIGHT / 2}" r="${VIEW_BOX_WIDTH / 2}">${stops(ink)}</radialGradient>` : ''}
      </defs>
      ${ground ? `<rect width="${side}" height="${side}" rx="${side * corner}" fill="url(#ground)"/>` : ''}
      ${ink ? `<g fill="url(#ink)" transform="translate(${left} ${top}) scale(${scale})">${mark}</g>` : ''}`,
  };
}

/** The mark alone, stretched to a square as the launch curtain draws it. Its side divides evenly for every screen density. */
function splash(ink) {
  const side = SPLASH_MARK * 12;
  return { side, svg: `<g fill="${ink}" transform="scale(${side / VIEW_BOX_WIDTH} ${side / VIEW_BOX_HEIGHT})">${mark}</g>` };
}

// Android shows the middle two thirds of an adaptive icon and cuts them to a circle or another shape.
const adaptive = 0.42;

const pictures = {
  'icon.png': icon({ ground: grounds.light, ink: inks.dark, share: 0.62 }),
  'icon-dark.png': icon({ ground: grounds.dark, ink: inks.light, share: 0.62 }),
  'icon-tinted.png': icon({ ground: grounds.black, ink: inks.light, share: 0.62 }),
  'icon-android-foreground.png': icon({ ink: inks.dark, share: adaptive }),
  'icon-android-background.png': icon({ ground: grounds.light }),
  'icon-android-monochrome.png': icon({ ink: inks.white, share: adaptive }),
  'notification-icon.png': icon({ side: 96, ink: inks.white, share: 0.92 }),
  'favicon.png': icon({ side: 192, ground: grounds.dark, ink: inks.white, share: 0.82, corner: 0.24 }),
  'splash-light.png': splash(SPLASH_INK.light),
  'splash-dark.png': splash(SPLASH_INK.dark),
};

const browser = await chromium.launch({ executablePath: await needBrowser(), args: ['--disable-background-networking'] });
const page = await browser.newPage();
for (const [name, { side, svg }] of Object.entries(pictures)) {
  await page.setViewportSize({ width: side, height: side });
  await page.setContent(`<body style="margin: 0"><svg width="${side}" height="${side}" style="display: block">${svg}</svg>`);
  await page.screenshot({ path: path.join(root, 'assets', name), omitBackground: true });
}
await browser.close();

const shell = path.join(root, 'public/index.html');
fs.writeFileSync(shell, fs.readFileSync(shell, 'utf8').replace(/<path .*(?=<\/svg>)/, mark));
