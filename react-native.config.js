const { getConfig } = require('expo/config');

const { settings } = getConfig(__dirname).exp.extra;
const excluded = { platforms: { android: null, ios: null } };

// WebRTC is the largest native library. Only brands with a phone line to the partner agency need
// it.
module.exports = settings.SIP_SOCKET_PATH
  ? {}
  : { dependencies: { 'react-native-incall-manager': excluded, 'react-native-webrtc': excluded } };
