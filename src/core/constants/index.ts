export * from './app';
export * from './booking';
export * from './countries';
export * from './fileExtensions';
export * from './reporting';
