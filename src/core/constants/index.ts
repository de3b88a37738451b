export * from './app';
export * from './booking';
export * from './countries';
