const { readFileSync } = require('node:fs');
const { join } = require('node:path');

const KIT = '@/components';

/** The pieces of the kit: where each is written, and under which name. */
const pieces = new Map();
const list = readFileSync(join(__dirname, 'src/components/index.ts'), 'utf8');
for (const [, names, file] of list.matchAll(/^export \{([^}]+)\} from '([^']+)';/gm))
  for (const [, name, shownAs = name] of names.matchAll(/(?:type )?(\w+)(?: as (\w+))?/g))
    pieces.set(shownAs, { name, source: file.replace(/^\./, KIT) });

/**
 * Takes each piece of the kit from its own file: through their list, every screen would lead to all of
 * them, and a page would fetch calendars and forms before the first booking.
 */
const fromTheirFiles = ({ types: t }) => ({
  visitor: {
    ImportDeclaration(path) {
      const { source, specifiers, importKind } = path.node;
      if (source.value !== KIT || specifiers.some(({ imported }) => !pieces.has(imported?.name)))
        return;
      path.replaceWithMultiple(
        specifiers.map((specifier) => {
          const piece = pieces.get(specifier.imported.name);
          const own = t.importSpecifier(specifier.local, t.identifier(piece.name));
          own.importKind = specifier.importKind;
          const declaration = t.importDeclaration([own], t.stringLiteral(piece.source));
          declaration.importKind = importKind;
          return declaration;
        }),
      );
    },
  },
});

module.exports = (api) => {
  const isPage = api.caller((caller) => caller?.platform === 'web');
  return { presets: ['babel-preset-expo'], plugins: isPage ? [fromTheirFiles] : [] };
};
