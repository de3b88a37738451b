// Draws the logos, icons, splash pictures and favicons of all editions from their names, signs and colours:
// npm exec -c 'node scripts/draw-icons.mjs'
import { existsSync, globSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import * as harfbuzz from 'harfbuzzjs';
import { chromium } from 'playwright-core';
import { assetsOf, readEdition, readLogo } from '../editions/settings.ts';
import { findOrInstallBrowser } from './tools.mjs';

const FONT = 'node_modules/@expo-google-fonts/nunito-sans/700Bold/NunitoSans_700Bold.ttf';
const font = new harfbuzz.Font(new harfbuzz.Face(new harfbuzz.Blob(readFileSync(FONT).buffer)));

/** A text in the app's bold font as an outline; in the middle of a square, if its side is given. */
function outline(text, scale, side) {
  const buffer = new harfbuzz.Buffer();
  buffer.addText(text);
  buffer.guessSegmentProperties();
  harfbuzz.shape(font, buffer);
  const places = buffer.getGlyphPositions();
  let start = 0;
  const steps = buffer.getGlyphInfos().flatMap(({ codepoint }, index) => {
    const left = start;
    start += places[index].xAdvance;
    return [...font.glyphToPath(codepoint).matchAll(/([A-Z])([^A-Z]*)/g)].map(
      ([, letter, numbers]) => ({
        letter,
        // Fonts count upwards, pictures downwards.
        points: (numbers.match(/-?[\d.]+/g) ?? []).map((each, at) =>
          at % 2 ? -each : +each + left,
        ),
      }),
    );
  });
  const [across, down] = [0, 1].map((axis) => {
    const all = steps.flatMap(({ points }) => points.filter((_, at) => at % 2 === axis));
    const length = (Math.max(...all) - Math.min(...all)) * scale;
    return { least: Math.min(...all), length, margin: side ? (side - length) / 2 : 0 };
  });
  const place = (each, at) => {
    const { least, margin } = at % 2 ? down : across;
    return Number(((each - least) * scale + margin).toFixed(1));
  };
  return {
    width: Math.ceil(across.length),
    height: Math.ceil(down.length),
    d: steps.map(({ letter, points }) => letter + points.map(place).join(' ')).join(''),
  };
}

/** A new edition has the first letter of its name for a sign, until somebody draws another in its logo.json. */
function logoOf(edition, name) {
  const file = `${assetsOf(edition)}/logo.json`;
  const letter = () => [{ tint: 'main', d: outline(name[0], 0.085, 100).d }];
  const sign = existsSync(file) ? readLogo(edition).sign : letter();
  writeFileSync(file, `${JSON.stringify({ sign, name: outline(name, 0.1) }, null, 2)}\n`);
  return sign;
}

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

const browser = await chromium.launch({ executablePath: await findOrInstallBrowser() });
const tab = await browser.newPage();

async function draw(path, side, svg) {
  await tab.setViewportSize({ width: side, height: side });
  await tab.setContent(
    `<style>body { margin: 0 } svg { display: block; width: 100vw } mask * { mix-blend-mode: difference }</style>${svg}`,
  );
  await tab.screenshot({ path, omitBackground: true });
}

for (const file of globSync('editions/*.env')) {
  const edition = basename(file, '.env');
  const settings = readEdition(edition, {});
  const primary = settings.THEME_PRIMARY_COLOR;
  const colors = { main: '#ffffff', accent: settings.THEME_SECONDARY_COLOR };
  const folder = assetsOf(edition);
  mkdirSync(folder, { recursive: true });
  const mark = logoOf(edition, settings.APP_NAME);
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
