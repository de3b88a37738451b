// Draws the icons, splash pictures and favicons of all editions from their signs and colours:
// npm exec -c 'node scripts/draw-icons.mjs'
import { mkdir } from 'node:fs/promises';
import { chromium } from 'playwright-core';
import { readEdition } from '../editions/settings.ts';
import { marks } from '../src/components/logo/marks.ts';
import { findChromium } from './tools.mjs';

const shape = ({ d, tint, line }, colors) =>
  line
    ? `<path d="${d}" fill="none" stroke="${colors[tint]}" stroke-width="${line}" stroke-linecap="round"/>`
    : `<path d="${d}" fill="${colors[tint]}" fill-rule="evenodd"/>`;

const drawn = (mark, colors) => mark.map((each) => shape(each, colors)).join('');

/** In one colour; what lies on another colour is cut out of that. */
const stencil = (mark) =>
  `<mask id="sign">${drawn(mark, { main: '#ffffff', accent: '#ffffff' })}</mask><rect width="100" height="100" fill="#ffffff" mask="url(#sign)"/>`;

/** A square picture whose sign takes the given share of it. */
const signed = (sign, share, ground = '') => {
  const margin = (100 / share - 100) / 2;
  const side = 100 + 2 * margin;
  return `<svg viewBox="${-margin} ${-margin} ${side} ${side}">${ground && `<rect x="${-margin}" y="${-margin}" width="${side}" height="${side}" fill="${ground}"/>`}${sign}</svg>`;
};

const browser = await chromium.launch({ executablePath: findChromium() });
const tab = await browser.newPage();

async function draw(path, side, svg) {
  await tab.setViewportSize({ width: side, height: side });
  await tab.setContent(
    `<style>body { margin: 0 } svg { display: block; width: 100vw } mask * { mix-blend-mode: difference }</style>${svg}`,
  );
  await tab.screenshot({ path, omitBackground: true });
}

for (const [edition, mark] of Object.entries(marks)) {
  const settings = readEdition(edition, {});
  const primary = settings.THEME_PRIMARY_COLOR;
  const colors = { main: '#ffffff', accent: settings.THEME_SECONDARY_COLOR };
  const folder = `assets/${edition.toLowerCase()}`;
  await mkdir(folder, { recursive: true });
  await draw(`${folder}/icon.png`, 1024, signed(drawn(mark, colors), 0.62, primary));
  // Android cuts its icons out of the middle two thirds.
  await draw(`${folder}/adaptive-icon.png`, 1024, signed(drawn(mark, colors), 0.44));
  await draw(`${folder}/splash.png`, 512, signed(drawn(mark, colors), 1));
  // Of a notification's sign Android takes the shape alone.
  await draw(`${folder}/notification.png`, 96, signed(stencil(mark), 0.94));
  await draw(`${folder}/favicon.png`, 64, signed(drawn(mark, { ...colors, main: primary }), 0.94));
  console.log(folder);
}
await browser.close();
