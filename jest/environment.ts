import { configure } from '@testing-library/react-native';

// `npm test` builds three bundles at the same time, so responses can be slow.
configure({ asyncUtilTimeout: 60_000 });

// Responses arrive and re-render at any time, as in the app. Without this, React warns about each
// update outside of `act`.
beforeAll(() => void Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false }));
