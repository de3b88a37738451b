import { sagas as caching } from './caching';

export const sagas = [...caching];
