import { configure } from '@testing-library/react-native';

// Wait up to a minute for the app to react: `npm test` also builds three bundles, which slows
// responses down.
configure({ asyncUtilTimeout: 60_000 });

// Turns off React's warnings about updates outside of `act`: as in the app, responses arrive and
// re-render at any time.
beforeAll(() => void Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false }));
