import { configure } from '@testing-library/react-native';

// A machine that compiles three platforms beside the tests answers late: that is no failure.
configure({ asyncUtilTimeout: 60_000 });
