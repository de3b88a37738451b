import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** As many as a phone has cores. */
const SCRIPTS = 8;

/** At a script's head, it has a browser compile all of the script before it runs. Others ignore it. */
export const HINT = '//# allFunctionsCalledOnLoad\n';

/**
 * Cuts the page's first bundle into several scripts, which a browser compiles side by side while
 * they arrive. A single one it would compile bit by bit while it draws the first screen.
 */
export function spreadBundle(folder: string) {
  const page = join(folder, 'index.html');
  const html = readFileSync(page, 'utf8');
  const [tag, path] = /<script src="([^"]+\/index-[^"]+)" defer><\/script>/.exec(html) ?? [];
  if (!tag) throw new Error('The page has no bundle');

  // The bundle defines one module after the other, a line or more each, and runs the first at its end.
  const lines = readFileSync(join(folder, path), 'utf8').split('\n');
  const end = lines.findIndex((line) => line.startsWith('__r('));
  const size = lines.slice(0, end).join('\n').length / SCRIPTS;
  const scripts: string[][] = [];
  let left = 0;
  for (const line of lines.slice(0, end)) {
    if (left <= 0 && line.startsWith('__d(')) {
      scripts.push([]);
      left = size;
    }
    scripts.at(-1)!.push(line);
    left -= line.length;
  }

  const contents = scripts.map((script) => HINT + script.join('\n'));
  const tags = [...contents, lines.slice(end).join('\n')].map((content, index) => {
    const name = path.replace(/\.js$/, `.${index}.js`);
    writeFileSync(join(folder, name), content);
    return `<script src="${name}" defer></script>`;
  });
  writeFileSync(page, html.replace(tag, tags.join('')));
  rmSync(join(folder, path));
}
