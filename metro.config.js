const { readFileSync } = require('node:fs');
const { join } = require('node:path');
const { getConfig } = require('expo/config');
const { getDefaultConfig } = require('expo/metro-config');

const sipClient = join(__dirname, 'src/platform/sipClient.ts');

module.exports = (async () => {
  const config = getDefaultConfig(__dirname);
  const { exp } = getConfig(__dirname);

  // The edition's settings are compiled into the bundle, and so is where each piece of the kit lives, but the
  // compiler's cache doesn't know them: a build of another edition could still carry the last one's settings.
  const kit = readFileSync(join(__dirname, 'src/components/index.ts'), 'utf8');
  config.cacheVersion = JSON.stringify([exp, kit]);

  // Each module runs when it is first used, so that the first screen waits for no other. One that has to
  // do something before that is imported without names.
  config.transformer.getTransformOptions = async () => ({
    transform: { experimentalImportSupport: true, inlineRequires: true },
  });

  // While one develops, a new icon has to be there at once.
  const isForUsers = process.env.NODE_ENV === 'production';
  const { subsetIcons, subsetLetters } = await import('./scripts/subsetFonts.mjs');
  const icons = isForUsers ? await subsetIcons(__dirname) : new Map();
  const letters = isForUsers ? await subsetLetters(__dirname) : new Map();

  config.resolver.resolveRequest = (context, name, platform) => {
    const found = context.resolveRequest(context, name, platform);
    // An edition without a partner's line has nobody to call.
    const isIdle = found.filePath === sipClient && !exp.extra.settings.SIP_SOCKET_PATH;
    if (isIdle) return { type: 'empty' };
    // A phone has all of its fonts at hand.
    const small = (path) => icons.get(path) ?? ((platform === 'web' && letters.get(path)) || path);
    if (found.type === 'assetFiles') return { ...found, filePaths: found.filePaths.map(small) };
    return found.type === 'sourceFile' ? { ...found, filePath: small(found.filePath) } : found;
  };
  return config;
})();
