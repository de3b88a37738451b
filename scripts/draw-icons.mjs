// Draws the logo, app icons, splash screen and favicon of each brand from its name, sign and
// colours:
// npm exec -c 'node scripts/draw-icons.mjs'
import { existsSync, globSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import * as harfbuzz from 'harfbuzzjs';
import { chromium } from 'playwright-core';
import { assetsOf, readEdition, readLogo } from '../editions/settings.ts';
import { findOrInstallBrowser } from './tools.mjs';

const FONT = 'node_modules/@expo-google-fonts/nunito-sans/700Bold/NunitoSans_700Bold.ttf';
const font = new harfbuzz.Font(new harfbuzz.Face(new harfbuzz.Blob(readFileSync(FONT).buffer)));

/**
 * Converts a text in the app's bold font to an SVG path, centred in a square if `side` is given.
 */
function outline(text, scale, side) {
  const buffer = new harfbuzz.Buffer();
  buffer.addText(text);
  buffer.guessSegmentProperties();
  harfbuzz.shape(font, buffer);
  const positions = buffer.getGlyphPositions();
  let offset = 0;
  const commands = buffer.getGlyphInfos().flatMap(({ codepoint }, index) => {
    const left = offset;
    offset += positions[index].xAdvance;
    return [...font.glyphToPath(codepoint).matchAll(/([A-Z])([^A-Z]*)/g)].map(
      ([, letter, numbers]) => ({
        letter,
        // The y axis points up in fonts, and down in SVG.
        points: (numbers.match(/-?[\d.]+/g) ?? []).map((value, at) =>
          at % 2 ? -value : +value + left,
        ),
      }),
    );
  });
  const [horizontal, vertical] = [0, 1].map((axis) => {
    const all = commands.flatMap(({ points }) => points.filter((_, at) => at % 2 === axis));
    const length = (Math.max(...all) - Math.min(...all)) * scale;
    return { min: Math.min(...all), length, margin: side ? (side - length) / 2 : 0 };
  });
  const scaled = (value, at) => {
    const { min, margin } = at % 2 ? vertical : horizontal;
    return Number(((value - min) * scale + margin).toFixed(1));
  };
  return {
    width: Math.ceil(horizontal.length),
    height: Math.ceil(vertical.length),
    d: commands.map(({ letter, points }) => letter + points.map(scaled).join(' ')).join(''),
  };
}

/**
 * Writes the brand's logo.json, and returns the symbol in the logo (`sign`). For a new brand, this
 * is the first letter of its name.
 */
function writeLogo(edition, name) {
  const file = `${assetsOf(edition)}/logo.json`;
  const sign = existsSync(file)
    ? readLogo(edition).sign
    : [{ tint: 'main', d: outline(name[0], 0.085, 100).d }];
  writeFileSync(file, `${JSON.stringify({ sign, name: outline(name, 0.1) }, null, 2)}\n`);
  return sign;
}

const drawShape = ({ d, tint, line }, colors) =>
  line
    ? `<path d="${d}" fill="none" stroke="${colors[tint]}" stroke-width="${line}" stroke-linecap="round"/>`
    : `<path d="${d}" fill="${colors[tint]}" fill-rule="evenodd"/>`;

const drawSign = (sign, colors) => sign.map((each) => drawShape(each, colors)).join('');

const drawWhiteSign = (sign) =>
  `<mask id="sign">${drawSign(sign, { main: '#ffffff', accent: '#ffffff' })}</mask><rect width="100" height="100" fill="#ffffff" mask="url(#sign)"/>`;

/** Places the sign in the middle of a square. `share` is the part of its width that the sign takes. */
const createIcon = (drawing, share, background = '') => {
  const margin = (100 / share - 100) / 2;
  const side = 100 + 2 * margin;
  return `<svg viewBox="${-margin} ${-margin} ${side} ${side}">${background && `<rect x="${-margin}" y="${-margin}" width="${side}" height="${side}" fill="${background}"/>`}${drawing}</svg>`;
};

const browser = await chromium.launch({ executablePath: await findOrInstallBrowser() });
const tab = await browser.newPage();

async function saveImage(path, side, svg) {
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
  const sign = writeLogo(edition, settings.APP_NAME);
  await saveImage(`${folder}/icon.png`, 1024, createIcon(drawSign(sign, colors), 0.62, primary));
  // Leave a wide margin: Android crops adaptive icons to their middle two thirds.
  await saveImage(`${folder}/adaptive-icon.png`, 1024, createIcon(drawSign(sign, colors), 0.44));
  await saveImage(`${folder}/splash.png`, 512, createIcon(drawSign(sign, colors), 1));
  // Android uses only the shape of a notification icon and ignores its colours.
  await saveImage(`${folder}/notification.png`, 96, createIcon(drawWhiteSign(sign), 0.94));
  await saveImage(
    `${folder}/favicon.png`,
    64,
    createIcon(drawSign(sign, { ...colors, main: primary }), 0.94),
  );
  console.log(folder);
}
await browser.close();
