export * from './effects';
export * from './requests';
export * from './scenes';
export * from './store';
export * from './useStore';
export * from './workers';
export * from './wishes';
export * from './whole';
