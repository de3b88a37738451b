const { readFileSync } = require('node:fs');
const { join } = require('node:path');
const { getConfig } = require('expo/config');
const { getDefaultConfig } = require('expo/metro-config');

const sipClient = join(__dirname, 'src/platform/sipClient.ts');

module.exports = (async () => {
  const config = getDefaultConfig(__dirname);
  const { exp } = getConfig(__dirname);

  // Metro doesn't know that the bundle also depends on the brand's settings and on the index of
  // components (see babel.config.js). Without them in the cache key, a build could contain another
  // brand's settings.
  const components = readFileSync(join(__dirname, 'src/components/index.ts'), 'utf8');
  config.cacheVersion = JSON.stringify([exp, components]);

  // Run a module only when one of its exports is first used, which speeds up the start. Modules
  // that must run at once, for their side effects, are imported without names: `import './module'`.
  config.transformer.getTransformOptions = async () => ({
    transform: { experimentalImportSupport: true, inlineRequires: true },
  });

  // Development builds contain the full fonts, so that new icons appear without a restart.
  const isProduction = process.env.NODE_ENV === 'production';
  const { subsetIcons, subsetLetters } = await import('./scripts/subsetFonts.mjs');
  const icons = isProduction ? await subsetIcons(__dirname) : new Map();
  const letters = isProduction ? await subsetLetters(__dirname) : new Map();

  config.resolver.resolveRequest = (context, name, platform) => {
    const found = context.resolveRequest(context, name, platform);
    // Leave JsSIP out of brands without a partner's phone line.
    const isUnused = found.filePath === sipClient && !exp.extra.settings.SIP_SOCKET_PATH;
    if (isUnused) return { type: 'empty' };
    const subsetOf = (path) => {
      // Only the web app uses reduced text fonts, because its users download them. Native apps
      // contain the full fonts.
      const textFont = platform === 'web' ? letters.get(path) : undefined;
      return icons.get(path) ?? textFont ?? path;
    };
    if (found.type === 'assetFiles') return { ...found, filePaths: found.filePaths.map(subsetOf) };
    return found.type === 'sourceFile' ? { ...found, filePath: subsetOf(found.filePath) } : found;
  };
  return config;
})();
