const { readFileSync } = require('node:fs');
const { join } = require('node:path');

const COMPONENTS = '@/components';

/**
 * Maps each export of src/components/index.ts to the component's file, and to its name in that
 * file.
 */
const exported = new Map();
const index = readFileSync(join(__dirname, 'src/components/index.ts'), 'utf8');
for (const [, names, file] of index.matchAll(/^export \{([^}]+)\} from '([^']+)';/gm))
  for (const [, name, exportedAs = name] of names.matchAll(/(?:type )?(\w+)(?: as (\w+))?/g))
    exported.set(exportedAs, { name, source: file.replace(/^\./, COMPONENTS) });

/**
 * Replaces imports from `@/components` by imports from each component's own file. Otherwise, the
 * first chunk of the web app would contain all components.
 */
const importFromOwnFiles = ({ types: t }) => ({
  visitor: {
    ImportDeclaration(path) {
      const { source, specifiers, importKind } = path.node;
      if (source.value !== COMPONENTS) return;
      if (specifiers.some(({ imported }) => !exported.has(imported?.name))) return;
      path.replaceWithMultiple(
        specifiers.map((specifier) => {
          const { name, source: file } = exported.get(specifier.imported.name);
          const own = t.importSpecifier(specifier.local, t.identifier(name));
          own.importKind = specifier.importKind;
          const declaration = t.importDeclaration([own], t.stringLiteral(file));
          declaration.importKind = importKind;
          return declaration;
        }),
      );
    },
  },
});

module.exports = (api) => {
  const isWeb = api.caller((caller) => caller?.platform === 'web');
  return { presets: ['babel-preset-expo'], plugins: isWeb ? [importFromOwnFiles] : [] };
};
