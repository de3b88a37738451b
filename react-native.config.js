const { getConfig } = require('expo/config');

const { settings } = getConfig(__dirname).exp.extra;
const leftOut = { platforms: { android: null, ios: null } };

// What calls the partner's line is the heaviest of all that the app has of others.
module.exports = settings.SIP_SOCKET_PATH
  ? {}
  : { dependencies: { 'react-native-incall-manager': leftOut, 'react-native-webrtc': leftOut } };
