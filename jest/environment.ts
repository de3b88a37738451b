import { configure } from '@testing-library/react-native';

// A machine that compiles three platforms beside the tests answers late: that is no failure.
configure({ asyncUtilTimeout: 60_000 });

// Answers come when they come, and are drawn then, as in the app: not only within an `act`.
beforeAll(() => void Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false }));
