const { getConfig } = require('expo/config');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// The edition's settings are compiled into the bundle, but the compiler's cache doesn't know them:
// without this, a build of another edition or back-end could still carry the last one's settings.
config.cacheVersion = JSON.stringify(getConfig(__dirname).exp);

// A page runs each module when it is first used, so that the first screen waits for no other.
config.transformer.getTransformOptions = async (_entries, { platform }) => ({
  transform: { experimentalImportSupport: true, inlineRequires: platform === 'web' },
});

module.exports = config;
