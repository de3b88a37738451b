import { configure } from '@testing-library/react-native';

// `npm test` builds three bundles at the same time, so responses can be slow.
configure({ asyncUtilTimeout: 60_000 });

// Turns off React's warnings about updates outside of `act`: as in the app, responses arrive and
// re-render at any time.
beforeAll(() => void Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false }));
